/*
 * Wraps a received request so that scripts and tests can read an argument by position, as the .NET
 * type they name.
 */
using Quorvane.RpcSupport;
using Quorvane.RpcSupport.Protobuf;

namespace Quorvane.Services.Tests.Support;

/// <summary>A call as it reached the server.</summary>
sealed record RemoteCall(RpcRequest Request)
{
    public string Method => Request.Method;

    public T Argument<T>(int index) =>
        (T)ValueConverterFactory.CreateReader(typeof(T)).ReadValue(Request.Params[index])!;
}
