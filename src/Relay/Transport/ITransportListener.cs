namespace Quorvane.Relay;

/// <summary>Hears what happens on a line, while it is polled.</summary>
public interface ITransportListener
{
    void OnConnected();

    void OnDisconnected(DisconnectCause cause);

    /// <param name="message">Valid during the call only.</param>
    /// <param name="arrivedAt">Timestamp of the client's <see cref="TimeProvider"/> when the message came in, however late it is polled.</param>
    void OnMessage(ReadOnlySpan<byte> message, bool reliable, long arrivedAt);
}
