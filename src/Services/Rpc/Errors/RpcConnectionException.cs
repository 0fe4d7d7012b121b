namespace Quorvane.RpcSupport;

/// <summary>There is no connection, or it ended before the answer came.</summary>
public sealed class RpcConnectionException : Exception
{
    public RpcConnectionException()
        : base("There is no connection to the services.")
    {
    }

    public RpcConnectionException(string message)
        : base(message)
    {
    }

    public RpcConnectionException(string message, Exception innerException)
        : base(message, innerException)
    {
    }
}
