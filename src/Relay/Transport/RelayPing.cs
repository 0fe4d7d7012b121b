using System.Net;
using System.Net.Sockets;
using LiteNetLib;

namespace Quorvane.Relay;

/// <summary>Measures the round trip to a relay without connecting to it, through the port that players connect to.</summary>
public sealed class RelayPing(string address, int port, TimeProvider time)
{
    static readonly TimeSpan Limit = TimeSpan.FromSeconds(2);

    /// <summary>One lost packet is no sign that nobody is there, so it asks again; a far relay still answers the first.</summary>
    static readonly TimeSpan Pause = TimeSpan.FromSeconds(0.4);

    /// <returns>Milliseconds; negative when nobody answered.</returns>
    public async Task<int> MeasureAsync()
    {
        var answered = new TaskCompletionSource<int>(TaskCreationOptions.RunContinuationsAsynchronously);
        var listener = new EventBasedLiteNetListener();
        int pings = (int)(Limit / Pause);
        long[] sentAt = new long[pings];
        listener.NetworkReceiveUnconnectedEvent += (_, answer, _) =>
        {
            // The answer repeats the number of its ping, behind the mark.
            var bytes = answer.GetRemainingBytesSpan();
            if (bytes.Length == UdpSettings.PingBytes && bytes.StartsWith(UdpSettings.PingMark) && bytes[^1] < pings)
                answered.TrySetResult((int)Math.Round(time.GetElapsedTime(Volatile.Read(ref sentAt[bytes[^1]])).TotalMilliseconds));
        };
        var manager = new LiteNetManager(listener) { UnsyncedEvents = true, UnconnectedMessagesEnabled = true, AutoRecycle = true, IPv6Enabled = false };
        try
        {
            var found = await Dns.GetHostAddressesAsync(address, AddressFamily.InterNetwork).ConfigureAwait(false);
            manager.Start();
            byte[] ping = new byte[UdpSettings.PingBytes];
            UdpSettings.PingMark.CopyTo(ping);
            for (int i = 0; i < pings; i++)
            {
                ping[^1] = (byte)i;
                Volatile.Write(ref sentAt[i], time.GetTimestamp());
                manager.SendUnconnectedMessage(ping, new IPEndPoint(found[0], port));
                if (await Task.WhenAny(answered.Task, Task.Delay(Pause, time)).ConfigureAwait(false) == answered.Task)
                    return await answered.Task.ConfigureAwait(false);
            }

            return -1;
        }
        catch (Exception e) when (e is SocketException or IndexOutOfRangeException)
        {
            return -1;
        }
        finally
        {
            manager.Stop();
        }
    }
}
