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

    public int MaxUsers { get; init; } = 4000;
}
