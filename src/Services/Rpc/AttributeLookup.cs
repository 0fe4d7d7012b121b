/*
 * Looks on the type or method itself first and turns to the interfaces only when nothing is there,
 * so an attribute on a class wins over one on its interface. The result is null when neither has
 * it.
 */
using System.Reflection;

namespace Quorvane.RpcSupport;

/// <summary>Finds an attribute on a type or method, or on the interface that declares it.</summary>
static class AttributeLookup
{
    public static T? Find<T>(Type type)
        where T : Attribute =>
        type.GetCustomAttribute<T>() ?? type.GetInterfaces().Select(Find<T>).FirstOrDefault(found => found is not null);

    public static T? Find<T>(MethodInfo method)
        where T : Attribute
    {
        if (method.GetCustomAttribute<T>() is { } own)
            return own;

        // The parameter types pick the right overload; a name alone could match several.
        Type[] parameters = [.. method.GetParameters().Select(parameter => parameter.ParameterType)];
        return method.ReflectedType!.GetInterfaces()
            .Select(type => type.GetMethod(method.Name, parameters))
            .FirstOrDefault(declared => declared is not null) is { } found ? Find<T>(found) : null;
    }
}
