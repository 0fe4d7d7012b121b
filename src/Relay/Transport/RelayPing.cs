using System.Net;
using System.Net.Sockets;
using LiteNetLib;

namespace Quorvane.Relay;

/// <summary>Measures the round trip to a relay without connecting to it, through the port that players connect to.</summary>
public sealed class RelayPing
{
    static readonly TimeSpan Limit = TimeSpan.FromSeconds(2);

    volatile int milliseconds = -1;
    volatile bool isDone;

    /// <summary>Starts to measure.</summary>
    public RelayPing(string address, int port, TimeProvider time) => _ = MeasureAsync(address, port, time);

    public bool IsDone => isDone;

    /// <summary>Negative while nothing is known, and when nobody answered.</summary>
    public int Milliseconds => milliseconds;

    async Task MeasureAsync(string address, int port, TimeProvider time)
    {
        var listener = new EventBasedLiteNetListener();
        var manager = new LiteNetManager(listener) { UnsyncedEvents = true, UnconnectedMessagesEnabled = true, AutoRecycle = true };
        try
        {
            var answered = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
            listener.NetworkReceiveUnconnectedEvent += (_, _, _) => answered.TrySetResult();
            var found = await Dns.GetHostAddressesAsync(address, AddressFamily.InterNetwork).ConfigureAwait(false);
            manager.Start();
            byte[] ping = new byte[UdpSettings.PingBytes];
            UdpSettings.PingMark.CopyTo(ping);
            long sentAt = time.GetTimestamp();
            manager.SendUnconnectedMessage(ping, new IPEndPoint(found[0], port));
            await answered.Task.WaitAsync(Limit, time).ConfigureAwait(false);
            milliseconds = (int)Math.Round(time.GetElapsedTime(sentAt).TotalMilliseconds);
        }
        catch (Exception e) when (e is SocketException or TimeoutException or IndexOutOfRangeException)
        {
            // Whoever asks sees a negative time and may try again.
            milliseconds = -1;
        }
        finally
        {
            manager.Stop();
            isDone = true;
        }
    }
}
