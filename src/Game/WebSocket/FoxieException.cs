namespace Quorvane.Zandrove.Websocket;

/// <summary>The services refused a request, or didn't answer it.</summary>
public sealed class FoxieException(string message) : Exception(message);
