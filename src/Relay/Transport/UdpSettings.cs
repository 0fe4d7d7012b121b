using LiteNetLib;

namespace Quorvane.Relay;

/// <summary>How both ends use UDP. A relay's own port also answers pings of those who are not connected.</summary>
public static class UdpSettings
{
    /// <summary>Where a relay listens when nothing else is set.</summary>
    public const int DefaultPort = 5055;

    /// <summary>First bytes of a ping. Its answer has the same bytes.</summary>
    public static ReadOnlySpan<byte> PingMark => "ping"u8;

    public const int PingBytes = 8;

    const int DisconnectMilliseconds = 5000;

    /// <summary>Everything it would print on the console reaches us as an event or a result, too.</summary>
    static UdpSettings() => NetDebug.Logger = new SilentLog();

    public static LiteNetManager Apply(LiteNetManager manager)
    {
        manager.UnsyncedEvents = true;
        manager.DisconnectTimeout = DisconnectMilliseconds;
        manager.UpdateTime = 5;
        manager.IPv6Enabled = false;

        // A lost ping counts as a round trip of this length, and lost messages are sent again after a round trip.
        manager.PingInterval = 250;

        // A broken line is back a quarter of a second after it was mended, not half a second.
        manager.ReconnectDelay = 250;
        manager.MaxConnectAttempts = 30;

        // Otherwise a few small packets could make the receiver reserve tens of megabytes.
        manager.MaxFragmentsCount = Limits.MessageBytes * 2 / 1000;
        return manager;
    }

    /// <summary>Lost packets are sent again early: at 5 % loss that halves what a call takes.</summary>
    public static void Apply(LiteNetPeer peer)
    {
        peer.ResendRttMultiplier = 1;
        peer.ResendFixedDelay = 10;
    }

    sealed class SilentLog : INetLogger
    {
        public void WriteNet(NetLogLevel level, string str, params object[] args)
        {
        }
    }
}
