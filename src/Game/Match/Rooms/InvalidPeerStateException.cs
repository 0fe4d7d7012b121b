using Quorvane.Relay;

namespace Quorvane.Zandrove.Relay;

/// <summary>The relay client could not even start a request: it is not connected, is busy with another, or is in a room.</summary>
/// <param name="reason">The request that was refused.</param>
/// <param name="peerState">How the connection stood then.</param>
public sealed class InvalidPeerStateException(string reason, ConnectionState peerState) : RoomOperationException
{
    public string Reason => reason;

    public ConnectionState PeerState => peerState;

    public override string Message => $"{Reason} (the connection is {PeerState})";
}
