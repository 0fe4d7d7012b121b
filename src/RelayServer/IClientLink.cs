using Quorvane.Relay;

namespace Quorvane.RelayServer;

/// <summary>The server's end of one client's line. None of its methods calls back into the server.</summary>
public interface IClientLink
{
    /// <summary>Reliable messages that the client has not confirmed yet.</summary>
    int Backlog { get; }

    void Send(ReadOnlySpan<byte> message, bool reliable);

    /// <summary>Ends the connection and tells the client why.</summary>
    void Close(DisconnectCause cause);
}
