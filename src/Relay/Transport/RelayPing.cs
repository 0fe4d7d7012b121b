using System.Net;
using System.Net.Sockets;
using LiteNetLib;

namespace Quorvane.Relay;

/// <summary>Measures the round trip to a relay without connecting to it, through the port that players connect to.</summary>
public sealed class RelayPing(string address, int port, TimeProvider time)
{
    static readonly TimeSpan Limit = TimeSpan.FromSeconds(2);

    /// <returns>Milliseconds; negative when nobody answered.</returns>
    public async Task<int> MeasureAsync()
    {
        var answered = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        var listener = new EventBasedLiteNetListener();
        listener.NetworkReceiveUnconnectedEvent += (_, _, _) => answered.TrySetResult();
        var manager = new LiteNetManager(listener) { UnsyncedEvents = true, UnconnectedMessagesEnabled = true, AutoRecycle = true, IPv6Enabled = false };
        try
        {
            var found = await Dns.GetHostAddressesAsync(address, AddressFamily.InterNetwork).ConfigureAwait(false);
            manager.Start();
            byte[] ping = new byte[UdpSettings.PingBytes];
            UdpSettings.PingMark.CopyTo(ping);
            long sentAt = time.GetTimestamp();
            manager.SendUnconnectedMessage(ping, new IPEndPoint(found[0], port));
            await answered.Task.WaitAsync(Limit, time).ConfigureAwait(false);
            return (int)Math.Round(time.GetElapsedTime(sentAt).TotalMilliseconds);
        }
        catch (Exception e) when (e is SocketException or TimeoutException or IndexOutOfRangeException)
        {
            return -1;
        }
        finally
        {
            manager.Stop();
        }
    }
}
