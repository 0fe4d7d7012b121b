using Quorvane.Relay;

namespace Quorvane.RelayServer;

public sealed record RelayServerOptions
{
    public const int DefaultPort = UdpSettings.DefaultPort;

    /// <summary>0 takes any free one.</summary>
    public int Port { get; init; } = DefaultPort;

    /// <summary>Reachable from this machine only.</summary>
    public bool LoopbackOnly { get; init; }

    /// <summary>The back end's key. With one, only users with a valid ticket get in.</summary>
    public byte[]? TicketKey { get; init; }

    /// <summary>
    /// Also lets in whoever has no valid ticket: bots and tools have no accounts. A ticket still proves whose place it is that a game left which
    /// crashed.
    /// </summary>
    public bool AdmitsGuests { get; init; }

    public int MaxUsers { get; init; } = 4000;
}
