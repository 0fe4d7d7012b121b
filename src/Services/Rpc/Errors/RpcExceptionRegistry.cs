using System.Reflection;

namespace Quorvane.RpcSupport;

/// <summary>Finds the exception type of an error code among the types derived from <see cref="RpcException"/>.</summary>
public sealed class RpcExceptionRegistry
{
    readonly Dictionary<int, Type> types = [];

    /// <param name="further">Where other programs keep error types of their own.</param>
    /// <exception cref="InvalidOperationException">Two types claim one code.</exception>
    public RpcExceptionRegistry(params Assembly[] further)
    {
        foreach (Type type in further.Prepend(typeof(RpcException).Assembly).Distinct().SelectMany(assembly => assembly.GetTypes()))
        {
            if (!type.IsSubclassOf(typeof(RpcException)) || type.IsAbstract)
                continue;

            int code = Make(type).Code;
            if (!types.TryAdd(code, type))
                throw new InvalidOperationException($"{type.Name} and {types[code].Name} both stand for error code {code}.");
        }
    }

    /// <summary>An exception of the code's own type, or a plain <see cref="RpcException"/> when it has none.</summary>
    public RpcException Create(int code, long detail = 0)
    {
        RpcException error = types.TryGetValue(code, out Type? type) ? Make(type) : new RpcException(code);
        error.Detail = detail;
        return error;
    }

    static RpcException Make(Type type) => (RpcException)Activator.CreateInstance(type)!;
}
