namespace Quorvane.Relay;

/// <summary>
/// A client's line to one relay. Reliable messages arrive once and in order, if late; unreliable ones may be lost, doubled or overtaken.
/// All methods belong to the thread that polls.
/// </summary>
public interface ITransport : IDisposable
{
    /// <summary>Begins to connect. <see cref="ITransportListener"/> hears how it went.</summary>
    void Connect(string address, int port);

    void Send(ReadOnlySpan<byte> message, bool reliable);

    /// <summary>Nothing more comes for now: what was sent leaves at once.</summary>
    void Flush();

    /// <summary>Delivers what has happened since the last call.</summary>
    void Poll(ITransportListener listener);

    /// <summary>Ends the connection after what was sent. The listener is not told.</summary>
    void Disconnect();
}
