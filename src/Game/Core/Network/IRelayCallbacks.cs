using Quorvane.Relay;

namespace Quorvane.Zandrove.Relay;

/// <summary>Hears what happens to the connection and the room, once it is among <see cref="RelayNetworkExtension.Listeners"/>.</summary>
public interface IRelayCallbacks
{
    void OnConnectedToRelay() { }

    void OnLeftRoom() { }

    void OnMasterClientSwitched(RelayPlayer newMaster) { }

    void OnCreateRoomFailed(short code, string message) { }

    void OnJoinRoomFailed(short code, string message) { }

    void OnCreatedRoom() { }

    void OnJoinedLobby() { }

    void OnLeftLobby() { }

    /// <summary>The last word of every connection, however it ended.</summary>
    void OnDisconnected() { }

    /// <summary>A connection that stood has broken.</summary>
    void OnConnectionLost(DisconnectCause cause) { }

    void OnConnectFailed(DisconnectCause cause) { }

    void OnRoomListUpdated() { }

    void OnJoinedRoom() { }

    void OnPlayerEntered(RelayPlayer player) { }

    /// <summary>They are out of the room's list already.</summary>
    void OnPlayerLeft(RelayPlayer player) { }

    void OnJoinRandomRoomFailed(short code, string message) { }

    void OnConnectedToMaster() { }

    void OnObjectInstantiated(MessageInfo info) { }

    void OnUserLimitReached() { }

    void OnRoomPropertiesChanged(PropertyTable changes) { }

    void OnPlayerPropertiesChanged(RelayPlayer player, PropertyTable changes) { }

    void OnFriendListUpdated() { }

    void OnAuthenticationFailed(string? message) { }

    void OnAuthenticationResponse(PropertyTable? response) { }

    void OnWebCallResponse(object? response) { }

    void OnOwnershipRequested(RelayObject target, RelayPlayer player) { }

    void OnLobbyStatisticsUpdated() { }

    /// <summary>A player lost the connection and the place is held, or they are back.</summary>
    void OnPlayerActivityChanged(RelayPlayer player) { }

    void OnOwnershipTransferred(RelayObject target, RelayPlayer newOwner, RelayPlayer previousOwner) { }
}
