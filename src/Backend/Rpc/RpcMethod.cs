/*
 * Turns a handler delegate into something callable with protobuf values. The constructor works out
 * by reflection how to read each argument and write the result, so a handler whose types can't
 * travel fails when it is registered, not at its first call. Call then checks and converts the
 * values through Read, invokes the handler, awaits it if it returned a task, and writes the
 * result. The fields are only set in the constructor, so calls share no state that changes.
 */
using System.Reflection;
using Google.Protobuf.Collections;
using Quorvane.RpcSupport;
using Quorvane.RpcSupport.Protobuf;
using Enum = System.Enum;

namespace Quorvane.Backend.Rpc;

/// <summary>A handler of one remote method, with the converters of its arguments and its result.</summary>
sealed class RpcMethod
{
    delegate Task<object?> AwaitResult(Task task);

    static readonly MethodInfo AwaitAnyResult = typeof(RpcMethod).GetMethod(nameof(Await), BindingFlags.NonPublic | BindingFlags.Static)!;

    readonly Delegate handler;
    readonly ResultReader[] readers;
    readonly bool[] canBeNull;
    readonly bool takesClient;
    readonly ParameterWriter? writer;
    /// <summary>
    /// Set only when the handler returns a task with a result that travels. The result type is
    /// known only at run time, so Await is closed over it once here, and calls go through a
    /// delegate without further reflection.
    /// </summary>
    readonly AwaitResult? unwrap;

    /// <exception cref="ArgumentException">The handler takes or returns what can't travel.</exception>
    public RpcMethod(Delegate handler, bool needsSignIn, int mostBytes)
    {
        this.handler = handler;
        NeedsSignIn = needsSignIn;
        MostBytes = mostBytes;
        ParameterInfo[] parameters = handler.Method.GetParameters();
        // A leading RpcClient is filled in by the server and isn't counted among the values that
        // the client must send.
        takesClient = parameters.FirstOrDefault()?.ParameterType == typeof(RpcClient);
        ParameterInfo[] sent = takesClient ? parameters[1..] : parameters;
        Type result = ValueConverterFactory.ResultType(handler.Method);
        if (sent.Select(parameter => parameter.ParameterType).Append(result).FirstOrDefault(type => !ValueConverterFactory.IsSupportedType(type)) is { } type)
            throw new ArgumentException($"A handler can't take or return {type}: it doesn't travel.", nameof(handler));

        var nullability = new NullabilityInfoContext();
        // Only parameters annotated as not nullable refuse null; where the annotation is unknown,
        // null passes.
        canBeNull = [.. sent.Select(parameter => nullability.Create(parameter).WriteState != NullabilityState.NotNull)];
        readers = [.. sent.Select(parameter => ValueConverterFactory.CreateReader(parameter.ParameterType))];
        writer = ValueConverterFactory.CreateReturnWriter(handler.Method);
        if (writer is not null && typeof(Task).IsAssignableFrom(handler.Method.ReturnType))
            unwrap = AwaitAnyResult.MakeGenericMethod(result).CreateDelegate<AwaitResult>();
    }

    public bool NeedsSignIn { get; }

    /// <summary>How long a request may be.</summary>
    public int MostBytes { get; }

    /// <summary>Null for a method without result.</summary>
    /// <exception cref="RpcException">400 when the arguments don't fit; otherwise the handler's own refusal.</exception>
    public async Task<BinaryValue?> Call(RpcClient client, RepeatedField<BinaryValue> values)
    {
        // Without DoNotWrapExceptions, a refusal thrown before the handler's first await would
        // arrive inside a TargetInvocationException, and callers would miss the RpcException.
        object? result = handler.Method.Invoke(handler.Target, BindingFlags.DoNotWrapExceptions, null, Read(client, values), null);
        if (result is Task task)
        {
            if (unwrap is null)
                await task;
            else
                result = await unwrap(task);
        }

        return writer?.WriteValue(result);
    }

    object?[] Read(RpcClient client, RepeatedField<BinaryValue> values)
    {
        if (values.Count != readers.Length)
            throw new RpcError400();

        int first = takesClient ? 1 : 0;
        object?[] arguments = new object?[first + readers.Length];
        if (takesClient)
            arguments[0] = client;
        for (int i = 0; i < readers.Length; i++)
            arguments[first + i] = Read(i, values[i]);
        return arguments;
    }

    object? Read(int index, BinaryValue value)
    {
        object? read;
        try
        {
            read = readers[index].ReadValue(value);
        }
        catch (System.Exception error) when (error is Google.Protobuf.InvalidProtocolBufferException or InvalidDataException)
        {
            throw new RpcError400();
        }

        // Protobuf lets unknown enum numbers through, so they are refused here, in arrays too,
        // where one bad element refuses the call. Enums inside messages aren't looked at; their
        // handlers must check them.
        bool fits = read switch
        {
            null => canBeNull[index],
            Enum number => Enum.IsDefined(number.GetType(), number),
            Array numbers when numbers.GetType().GetElementType()!.IsEnum => numbers.Cast<object>().All(number => Enum.IsDefined(number.GetType(), number)),
            _ => true,
        };
        return fits ? read : throw new RpcError400();
    }

    static async Task<object?> Await<T>(Task task) => await (Task<T>)task;
}
