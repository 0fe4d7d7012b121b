namespace Quorvane.Relay;

/// <summary>How the line to the relay stands, as the client knows it at this moment.</summary>
public enum ConnectionState
{
    Disconnected,
    Connecting,
    Connected,
    Disconnecting,

    /// <summary>The line is open, and the relay has not let this user in yet.</summary>
    Initializing,
}
