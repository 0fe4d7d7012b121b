namespace Quorvane.RelayServer;

/// <summary>The relay could not start. The message says what to do.</summary>
public sealed class RelayStartException(string message) : Exception(message);
