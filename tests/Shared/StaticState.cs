using System.Collections.Frozen;
using System.Collections.Immutable;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Quorvane.Engine.Tests.Worlds;

/// <summary>
/// Finds static fields that could change once a world exists. Several worlds would share them, and a run would no longer
/// depend on its seed alone.
/// </summary>
static class StaticState
{
    public static IEnumerable<string> FindIn(Assembly assembly) =>
        from type in assembly.GetTypes()
        where !IsGenerated(type)
        from field in type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
        where !field.IsLiteral
            && !field.IsDefined(typeof(SharedByWorldsAttribute))
            && !field.IsDefined(typeof(ThreadStaticAttribute))
            && !(IsGenerated(field) && !IsEventOrProperty(type, field))
            && !(field.IsInitOnly && IsImmutable(field.FieldType))
        select $"{type.FullName}.{PlainName(field)}";

    static bool IsImmutable(Type type)
    {
        if (type.IsPrimitive || type.IsEnum || type.IsPointer || type == typeof(string) || type == typeof(Type))
            return true;
        if (typeof(Delegate).IsAssignableFrom(type) || typeof(MemberInfo).IsAssignableFrom(type))
            return true;
        if (type.IsGenericType)
        {
            Type kind = type.GetGenericTypeDefinition();
            if (kind == typeof(Slot<>) || kind == typeof(ImmutableArray<>) || kind == typeof(FrozenDictionary<,>) || kind == typeof(FrozenSet<>))
                return true;
        }

        if (type.IsGenericParameter)
            return false;
        if (type.Namespace?.StartsWith("System", StringComparison.Ordinal) == true && !type.IsValueType)
            return type.Namespace is "System.Text" or "System.Text.RegularExpressions" or "System.Text.Json" or "System.Globalization" || type == typeof(Version);

        // A type of our own, or a struct: immutable if nothing in it can be set and all of it is immutable.
        for (Type? level = type; level != null && level != typeof(object) && level != typeof(ValueType); level = level.BaseType)
        {
            foreach (FieldInfo field in level.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            {
                // The fields of a readonly struct copy can't be written in place.
                if (!(field.IsInitOnly || type.IsValueType) || (field.FieldType != type && !IsImmutable(field.FieldType)))
                    return false;
            }
        }

        return true;
    }

    static bool IsGenerated(MemberInfo member) =>
        member.IsDefined(typeof(CompilerGeneratedAttribute)) || (member.DeclaringType is { } outer && IsGenerated(outer));

    // The field behind a static event or property is generated, but it holds state all the same.
    static bool IsEventOrProperty(Type type, FieldInfo field) =>
        type.GetEvent(field.Name, BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic) != null
        || field.Name.EndsWith(">k__BackingField", StringComparison.Ordinal);

    static string PlainName(FieldInfo field) =>
        field.Name.StartsWith('<') ? field.Name[1..field.Name.IndexOf('>', StringComparison.Ordinal)] : field.Name;
}
