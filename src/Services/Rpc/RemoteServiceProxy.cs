using System.Reflection;
using System.Runtime.CompilerServices;

namespace Quorvane.RpcSupport;

/// <summary>
/// Base of the classes that call a remote service. A proxy declares the names, the rest follows from its signatures:
/// <code>
/// [RemoteService("ClanRemoteService")]
/// sealed class ClanRemoteService(RpcConnection connection) : RemoteServiceProxy(connection)
/// {
///     [RemoteMethod("findClan")]
///     public Task&lt;Clan[]&gt; FindClan(string name, CancellationToken cancellation = default) =>
///         Invoke&lt;Clan[]&gt;([name], cancellation);
/// }
/// </code>
/// Any number of threads may call at once, and a waiting call holds none. A call that the server refuses throws the
/// <see cref="RpcException"/> of its code; see <see cref="RpcConnection.Call"/> for the others.
/// </summary>
public abstract class RemoteServiceProxy
{
    readonly Dictionary<string, RemoteMethodInfo> methods = [];
    readonly RpcConnection connection;

    /// <exception cref="InvalidOperationException">A name is missing, or a method takes or returns what can't travel.</exception>
    protected RemoteServiceProxy(RpcConnection connection)
    {
        ArgumentNullException.ThrowIfNull(connection);
        this.connection = connection;
        Type type = GetType();
        string service = AttributeLookup.Find<RemoteServiceAttribute>(type)?.Name
            ?? throw new InvalidOperationException($"{type.Name} needs a [RemoteService] with the service's name.");

        foreach (MethodInfo method in type.GetMethods())
        {
            if (AttributeLookup.Find<RemoteMethodAttribute>(method) is not { } remote)
                continue;

            CheckTypes(method);
            var info = new RemoteMethodInfo(service, remote.Name,
                ValueConverterFactory.CreateParameterWriters(method), ValueConverterFactory.CreateResultReader(method));
            if (!methods.TryAdd(method.Name, info))
                throw new InvalidOperationException($"{type.Name} has two remote methods called {method.Name}; give them different names.");
        }
    }

    /// <summary>Calls the remote method that the calling method stands for, with its arguments in order.</summary>
    protected async Task<T> Invoke<T>(object?[] arguments, CancellationToken cancellation, [CallerMemberName] string caller = "")
    {
        RemoteMethodInfo method = Find(caller);
        ResultReader reader = method.Reader ?? throw new InvalidOperationException($"{caller} declares no result to return.");
        Protobuf.RpcResponse response = await Call(method, arguments, cancellation);
        return (T)reader.ReadValue(response.Result)!;
    }

    /// <inheritdoc cref="Invoke{T}"/>
    protected Task Invoke(object?[] arguments, CancellationToken cancellation, [CallerMemberName] string caller = "") =>
        Call(Find(caller), arguments, cancellation);

    async Task<Protobuf.RpcResponse> Call(RemoteMethodInfo method, object?[] arguments, CancellationToken cancellation)
    {
        if (arguments.Length != method.Writers.Length)
            throw new InvalidOperationException($"{method.ServiceName}.{method.MethodName} takes {method.Writers.Length} values, not {arguments.Length}.");

        var request = new Protobuf.RpcRequest { Id = Guid.NewGuid().ToString(), Service = method.ServiceName, Method = method.MethodName };
        for (int i = 0; i < arguments.Length; i++)
            request.Params.Add(method.Writers[i].WriteValue(arguments[i]));

        Protobuf.RpcResponse response = await connection.Call(request, cancellation);
        return response.Exception is { } refusal ? throw connection.ExceptionRegistry.Create(refusal.Code, refusal.Detail) : response;
    }

    RemoteMethodInfo Find(string method) => methods.GetValueOrDefault(method)
        ?? throw new InvalidOperationException($"{GetType().Name}.{method} needs a [RemoteMethod] with the method's name.");

    static void CheckTypes(MethodInfo method)
    {
        Type[] types = [.. ValueConverterFactory.SentParameters(method).Select(parameter => parameter.ParameterType), ValueConverterFactory.ResultType(method)];
        if (Array.Find(types, type => !ValueConverterFactory.IsSupportedType(type)) is { } unsupported)
            throw new InvalidOperationException($"{method.DeclaringType!.Name}.{method.Name} uses {unsupported}, which can't travel.");
    }
}
