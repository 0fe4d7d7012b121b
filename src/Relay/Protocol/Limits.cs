namespace Quorvane.Relay;

/// <summary>How large things may be. Both ends keep to them, and the relay cuts off who does not.</summary>
public static class Limits
{
    /// <summary>Raised whenever older clients and relays would misread each other.</summary>
    public const byte ProtocolVersion = 5;

    /// <summary>Largest single message.</summary>
    public const int MessageBytes = 48 * 1024;

    /// <summary>Largest table of a player or a room. It must fit into one message with everything around it.</summary>
    public const int TableBytes = 40 * 1024;

    /// <summary>
    /// Small messages share one transport message up to this size, so that it still fits into a datagram.
    /// </summary>
    public const int BatchBytes = 1000;

    /// <summary>Largest unreliable transport message.</summary>
    public const int DatagramBytes = 1000;

    /// <summary>Largest state update of one object.</summary>
    public const int StreamBytes = 4096;

    public const int NameBytes = 256;
    public const int TextBytes = 1024;
    public const int ExpectedUsers = 64;
    public const int LobbyKeys = 32;
}
