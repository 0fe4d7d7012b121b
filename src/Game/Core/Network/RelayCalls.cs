/*
 * Turns a method name and loose arguments into a reflected call on one of an object's components.
 * TryInvoke looks the name up in a table that FindMethods builds once for a component class and
 * that is then kept, lets TryFit check the arguments, and only then invokes. A name or arguments
 * that do not fit give false, not an exception.
 */
using System.Collections.Concurrent;
using System.Reflection;
using Quorvane.Engine;
using Quorvane.Relay;

namespace Quorvane.Zandrove.Relay;

/// <summary>Finds the method that a call from the network names. Only marked methods can be reached, with fitting arguments.</summary>
static class RelayCalls
{
    [SharedByWorlds("The methods of a class never change.")]
    static readonly ConcurrentDictionary<Type, Dictionary<string, MethodInfo>> MethodsByType = new();

    /// <returns>False when no component of the object has such a method for such arguments.</returns>
    public static bool TryInvoke(SceneObject target, string name, object?[] arguments, MessageInfo info)
    {
        // Order matters: the first component that has the name decides. If the arguments do not
        // fit it, later components are not tried.
        for (int i = 0; i < target.Components.Length; i++)
        {
            Component component = target.Components[i];
            if (!MethodsByType.GetOrAdd(component.GetType(), FindMethods).TryGetValue(name, out MethodInfo? method))
                continue;
            if (!TryFit(method.GetParameters(), arguments, info, out object?[] fitting))
                return false;
            // Without DoNotWrapExceptions, a failure in the method would reach the caller inside a
            // TargetInvocationException.
            method.Invoke(component, BindingFlags.DoNotWrapExceptions, null, fitting, null);
            return true;
        }

        return false;
    }

    /// <summary>All that others may call on a component.</summary>
    public static IEnumerable<MethodInfo> Of(Type component) => MethodsByType.GetOrAdd(component, FindMethods).Values;

    static bool TryFit(ParameterInfo[] parameters, object?[] arguments, MessageInfo info, out object?[] fitting)
    {
        // The info is appended here and never counted among the sender's arguments. For a method
        // (int, MessageInfo), [5] becomes [5, info] and fits; [5, 6] becomes three values and is
        // refused.
        bool wantsInfo = parameters.Length > 0 && parameters[^1].ParameterType == typeof(MessageInfo);
        fitting = wantsInfo ? [.. arguments, info] : arguments;
        if (fitting.Length != parameters.Length)
            return false;
        for (int i = 0; i < parameters.Length; i++)
        {
            Type type = parameters[i].ParameterType;
            // Null fits reference types and nullable values only. Nothing is converted: a boxed
            // int does not fit a long.
            if (fitting[i] == null ? type.IsValueType && Nullable.GetUnderlyingType(type) == null : !type.IsInstanceOfType(fitting[i]))
                return false;
        }

        return true;
    }

    static Dictionary<string, MethodInfo> FindMethods(Type type)
    {
        var methods = new Dictionary<string, MethodInfo>();
        // Goes from the class up to its bases, one level at a time, because private methods of a
        // base are not listed for the derived class. TryAdd keeps the first find, so the most
        // derived method wins. A name leads to one method only; overloads cannot be told apart.
        for (Type? level = type; level != null && level != typeof(Component); level = level.BaseType)
        {
            foreach (MethodInfo method in level.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            {
                if (method.IsDefined(typeof(RelayCallAttribute), inherit: true))
                    methods.TryAdd(method.Name, method);
            }
        }

        return methods;
    }
}
