namespace Quorvane.Zandrove.Websocket;

/// <summary>Takes what the server sends by itself about one subject.</summary>
public abstract class ZurHandler
{
    /// <summary>Methods that the handler doesn't know are of a newer server, and change nothing.</summary>
    public abstract void Handle(string method, FoxieMessage message);
}
