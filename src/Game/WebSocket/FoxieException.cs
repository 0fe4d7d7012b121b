namespace Quorvane.Zandrove.Websocket;

/// <summary>The services refused a request, or didn't answer it. <see cref="ServiceErrorPresenter"/> says it to the player.</summary>
public sealed class FoxieException(string message, int? reason = null) : Exception(message)
{
    /// <summary>The server's <see cref="Refusal"/>: nothing was changed. Null when no answer came: then it may have been done.</summary>
    public int? Reason => reason;
}
