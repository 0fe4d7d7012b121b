/*
 * Wraps another line and notes what passes in both directions. Poll keeps the caller's listener
 * and hands the inner line this object instead, so events come here first and are then passed on.
 * Poll must have run before the inner line raises an event, as there is no listener until then.
 */
using Quorvane.Relay;

namespace Quorvane.RelayServer.Simulation;

/// <summary>Keeps a copy of every message that passes through a line.</summary>
public sealed class RecordingLine(ITransport line) : ITransport, ITransportListener
{
    ITransportListener? listener;

    public List<(byte[] Message, bool IsReliable)> Sent { get; } = [];

    public List<(byte[] Message, bool IsReliable)> Received { get; } = [];

    public void Connect(string address, int port) => line.Connect(address, port);

    public void Send(ReadOnlySpan<byte> message, bool reliable)
    {
        // The copy is needed because a span cannot be stored in a list. It is noted before
        // sending, so it stays even if Send throws.
        Sent.Add((message.ToArray(), reliable));
        line.Send(message, reliable);
    }

    public void Flush() => line.Flush();

    public void Poll(ITransportListener listener)
    {
        this.listener = listener;
        line.Poll(this);
    }

    public void Disconnect() => line.Disconnect();

    public void Dispose() => line.Dispose();

    void ITransportListener.OnConnected() => listener!.OnConnected();

    void ITransportListener.OnDisconnected(DisconnectCause cause) => listener!.OnDisconnected(cause);

    void ITransportListener.OnMessage(ReadOnlySpan<byte> message, bool reliable, long arrivedAt)
    {
        Received.Add((message.ToArray(), reliable));
        listener!.OnMessage(message, reliable, arrivedAt);
    }
}
