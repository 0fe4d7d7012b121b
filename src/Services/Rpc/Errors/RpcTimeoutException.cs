namespace Quorvane.RpcSupport;

/// <summary>The connection stands, but the answer to a call didn't come in time. The server may have carried it out.</summary>
public sealed class RpcTimeoutException(string message) : Exception(message);
