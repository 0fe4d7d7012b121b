/*
 * Repeats the callbacks of IRelayCallbacks as empty virtual methods, so that a component can
 * override just those it needs. The default bodies in the interface would not do: a class does not
 * inherit them as members, so there would be nothing to override. A callback added to the
 * interface needs its twin here with the same signature; otherwise a like-named method in a
 * derived class would not be reached through the interface.
 */
using Quorvane.Engine;
using Quorvane.Relay;

namespace Quorvane.Zandrove.Relay;

/// <summary>A component that may hear the relay: it overrides the callbacks that it needs and adds itself to the listeners.</summary>
public abstract class RelayComponent : Component, IRelayCallbacks
{
    public virtual void OnConnectedToRelay() { }

    public virtual void OnLeftRoom() { }

    public virtual void OnMasterClientSwitched(RelayPlayer newMaster) { }

    public virtual void OnCreateRoomFailed(short code, string message) { }

    public virtual void OnJoinRoomFailed(short code, string message) { }

    public virtual void OnCreatedRoom() { }

    public virtual void OnJoinedLobby() { }

    public virtual void OnLeftLobby() { }

    public virtual void OnDisconnected() { }

    public virtual void OnConnectionLost(DisconnectCause cause) { }

    public virtual void OnConnectFailed(DisconnectCause cause) { }

    public virtual void OnRoomListUpdated() { }

    public virtual void OnJoinedRoom() { }

    public virtual void OnPlayerEntered(RelayPlayer player) { }

    public virtual void OnPlayerLeft(RelayPlayer player) { }

    public virtual void OnJoinRandomRoomFailed(short code, string message) { }

    public virtual void OnConnectedToMaster() { }

    /// <summary>
    /// RelayNetwork lets the view of an arrived scene object hear first and dispatches to the
    /// listeners afterwards.
    /// </summary>
    public virtual void OnObjectInstantiated(MessageInfo info) { }

    public virtual void OnUserLimitReached() { }

    public virtual void OnRoomPropertiesChanged(PropertyTable changes) { }

    public virtual void OnPlayerPropertiesChanged(RelayPlayer player, PropertyTable changes) { }

    public virtual void OnFriendListUpdated() { }

    public virtual void OnAuthenticationFailed(string? message) { }

    /// <summary>
    /// The response can be null, so an override has to check before reading it.
    /// </summary>
    public virtual void OnAuthenticationResponse(PropertyTable? response) { }

    public virtual void OnWebCallResponse(object? response) { }

    public virtual void OnOwnershipRequested(RelayObject target, RelayPlayer player) { }

    public virtual void OnLobbyStatisticsUpdated() { }

    /// <summary>
    /// Called for both loss and return; an override has to learn from the player which it was.
    /// </summary>
    public virtual void OnPlayerActivityChanged(RelayPlayer player) { }

    /// <summary>
    /// New owner first, then the previous one. Both have the same type, so the compiler does not
    /// notice when they are swapped.
    /// </summary>
    public virtual void OnOwnershipTransferred(RelayObject target, RelayPlayer newOwner, RelayPlayer previousOwner) { }
}
