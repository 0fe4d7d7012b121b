using System.Security.Cryptography.X509Certificates;
using Quorvane.RpcSupport;

namespace Quorvane.Backend.Rpc;

public sealed record RpcDoorSettings
{
    /// <summary>Port of the services when nothing else is set.</summary>
    public const int DefaultPort = 2222;

    /// <summary>0 takes a free one; see <see cref="RpcDoor.Port"/>.</summary>
    public int Port { get; init; } = DefaultPort;

    /// <summary>Other machines get in only with it: passwords and tickets travel encrypted. Without it the door is open to this machine alone.</summary>
    public X509Certificate2? Certificate { get; init; }

    /// <summary>For the 4,000 players whom the relay takes, and pictures on their way.</summary>
    public int MaxConnections { get; init; } = 5000;

    /// <summary>
    /// Counts for other machines only; on this one the game may run many clients. A school has one address, and each game there a line and
    /// up to four pictures on their way.
    /// </summary>
    public int MaxConnectionsPerAddress { get; init; } = 160;

    public int MaxFrameBytes { get; init; } = Frames.MaxRequestLength;

    /// <summary>Strangers need no more to sign in.</summary>
    public int MaxFrameBytesBeforeSignIn { get; init; } = 64 << 10;

    /// <summary>Strangers ask for the time, sign in and shake hands. Whoever asks for more is cut off.</summary>
    public int MaxRequestsBeforeSignIn { get; init; } = 50;

    /// <summary>Whoever asks more often waits: the requests stay in the line until it is their turn.</summary>
    public int RequestsPerSecond { get; init; } = 500;

    public int RequestBurst { get; init; } = 2000;

    /// <summary>What may wait for a client that reads too slowly.</summary>
    public long MaxWaitingBytes { get; init; } = 16 << 20;

    /// <summary>A client that sends nothing for so long is gone. Clients send a sign of life every 10 s.</summary>
    public TimeSpan Silence { get; init; } = TimeSpan.FromSeconds(30);

    /// <summary>A stranger who agrees on no key for so long is gone.</summary>
    public TimeSpan TimeToEncrypt { get; init; } = TimeSpan.FromSeconds(10);

    public TimeSpan TimeToSignIn { get; init; } = TimeSpan.FromSeconds(60);
}
