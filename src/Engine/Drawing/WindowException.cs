namespace Quorvane.Engine;

/// <summary>No window can be opened here. The message tells the player why and what to do.</summary>
public sealed class WindowException(string message) : Exception(message);
