/*
 * Copies a scene object with everything below it in two passes. CopyObjects first builds the new
 * objects and bare components and notes each template item with its copy in one dictionary. Only
 * then does Copy fill in the settings, since a component may refer to one that is built after it,
 * and Map can redirect only what the dictionary holds. What to copy for a component class is
 * worked out by reflection once, in a Plan that is cached by type. The root is still switched off
 * on return; SceneObject.Clone sets its switch, and creation calls run from there.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;

namespace Quorvane.Engine;

/// <summary>
/// Keeps a clone from taking over a property or field. Without it, a cloned component gets every public property that can
/// be set from outside (or only at creation) and every public field. Private state starts afresh, and nobody is
/// subscribed to a clone's events: subscribe in the creation call.
/// </summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class NotClonedAttribute : Attribute;

static class Cloning
{
    [SharedByWorlds("What a class has to copy never changes.")]
    static readonly ConcurrentDictionary<Type, Plan> Plans = new();

    public static SceneObject Copy(SceneObject template, SceneObject? parent)
    {
        var copies = new Dictionary<EngineObject, EngineObject>(ReferenceEqualityComparer.Instance);

        // The copy finds its parent last: that may be inside the template, which must not copy its own copy.
        SceneObject copy = CopyObjects(template, null, copies);
        copy.SetParent(parent, PoseChange.KeepLocal);
        foreach (var (from, to) in copies)
        {
            if (from is Component component)
                Plans.GetOrAdd(component.GetType(), static type => new Plan(type)).CopySettings(component, (Component)to, copies);
        }

        return copy;
    }

    static SceneObject CopyObjects(SceneObject template, SceneObject? parent, Dictionary<EngineObject, EngineObject> copies)
    {
        // The root of the copy stays off until everything stands; the others have their template's switch at once.
        bool isRoot = copies.Count == 0;
        // An active root would make Add run creation calls at once, before any settings are
        // copied.
        var copy = new SceneObject(template.Name, parent, !isRoot && template.Active) { Tag = template.Tag, Layer = template.Layer };
        copies.Add(template, copy);
        // Transforms are entered too, so that a setting that holds a Transform of the template
        // leads to the copy's.
        copies.Add(template.Transform, copy.Transform);
        copy.Transform.SetLocalPose(template.Transform.LocalPosition, template.Transform.LocalRotation);
        copy.Transform.LocalScale = template.Transform.LocalScale;

        foreach (Component component in template.Components)
        {
            if (component.IsDestroyed)
                continue;
            Component fresh = Plans.GetOrAdd(component.GetType(), static type => new Plan(type)).Make();
            // Set before Add: without an owner the setter only stores the value and makes no
            // switch calls. CopySettings would not bring it over, as Enabled is marked NotCloned.
            fresh.Enabled = component.Enabled;
            copies.Add(component, copy.Add(fresh));
        }

        foreach (SceneObject child in template.Children)
        {
            if (!child.IsDestroyed)
                CopyObjects(child, copy, copies);
        }

        return copy;
    }

    /// <summary>How to copy components of one class.</summary>
    sealed class Plan
    {
        const BindingFlags Everything = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

        readonly Type type;
        readonly ConstructorInfo? constructor;
        readonly List<PropertyInfo> settings = [];
        readonly List<PropertyInfo> contents = [];
        readonly List<FieldInfo> fields = [];

        public Plan(Type type)
        {
            this.type = type;
            constructor = type.GetConstructor(Everything, []);
            // Goes from the class upwards and stops before Component, so the state that Component
            // keeps itself is left alone. The most derived declaration comes first and is the one
            // that DistinctBy keeps.
            for (Type? level = type; level != null && level != typeof(Component); level = level.BaseType)
            {
                foreach (PropertyInfo property in level.GetProperties(Everything | BindingFlags.DeclaredOnly))
                {
                    if (property.IsDefined(typeof(NotClonedAttribute)) || property.GetIndexParameters().Length > 0 || property.GetMethod == null)
                        continue;
                    // An init setter counts as public here. A property with a private or protected
                    // setter lands in neither list.
                    if (property.SetMethod is { } setter && (setter.IsPublic || setter.IsAssembly || setter.IsFamilyOrAssembly))
                        settings.Add(property);
                    else if (property.SetMethod == null && property.GetMethod.IsPublic && IsList(property.PropertyType))
                        contents.Add(property);
                }

                fields.AddRange(level.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly)
                    .Where(f => !f.IsInitOnly && !f.IsDefined(typeof(NotClonedAttribute))));
            }

            // An overridden property is listed once for each level; one copy is enough.
            settings = [.. settings.DistinctBy(p => p.Name)];
        }

        public Component Make() => constructor == null
            ? throw new InvalidOperationException($"{type.Name} can't be cloned: it has no constructor without arguments.")
            : (Component)constructor.Invoke(null);

        public void CopySettings(Component from, Component to, Dictionary<EngineObject, EngineObject> copies)
        {
            foreach (FieldInfo field in fields)
                field.SetValue(to, Map(field.GetValue(from), copies));
            foreach (PropertyInfo property in settings)
                property.SetValue(to, Map(property.GetValue(from), copies));
            foreach (PropertyInfo property in contents)
            {
                if (property.GetValue(from) is IList source && property.GetValue(to) is IList { IsFixedSize: false } target)
                {
                    // The constructor may have put items in: with two of its own and three from
                    // the template, the copy would otherwise end up with five.
                    target.Clear();
                    foreach (object? item in source)
                        target.Add(Map(item, copies));
                }
            }
        }

        static bool IsList(Type type) => type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>);

        /// <summary>
        /// Redirects references into the template and keeps those that lead outside: a list of a
        /// template's child and a foreign object becomes a new list of the child's copy and the
        /// same foreign object.
        /// </summary>
        static object? Map(object? value, Dictionary<EngineObject, EngineObject> copies)
        {
            switch (value)
            {
                case EngineObject item:
                    return copies.GetValueOrDefault(item, item);
                case Array { Rank: 1 } array:
                    var copy = (Array)array.Clone();
                    // Primitive elements hold no references, so the cloned array is already
                    // complete.
                    if (!array.GetType().GetElementType()!.IsPrimitive)
                    {
                        for (int i = 0; i < copy.Length; i++)
                            copy.SetValue(Map(copy.GetValue(i), copies), i);
                    }

                    return copy;
                case IList list when IsList(list.GetType()):
                    var items = (IList)Activator.CreateInstance(list.GetType())!;
                    foreach (object? item in list)
                        items.Add(Map(item, copies));
                    return items;
                default:
                    // Null, numbers and strings pass through, but so does any other class
                    // instance, such as a dictionary: template and copy then share it.
                    return value;
            }
        }
    }
}
