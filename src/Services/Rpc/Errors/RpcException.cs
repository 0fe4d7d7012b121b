namespace Quorvane.RpcSupport;

/// <summary>The server refused a call. Codes that callers react to have types of their own, such as <see cref="RpcError404"/>.</summary>
public class RpcException(int code) : Exception
{
    public int Code { get; } = code;

    /// <summary>A number that the server adds to some errors, else 0.</summary>
    public long Detail { get; set; }

    public override string Message => $"The server refused the call with code {Code}, detail {Detail}.";
}
