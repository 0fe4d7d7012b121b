/*
 * Fans one relay callback out to all registered listeners. Dispatch copies the shared Listeners
 * set, drops destroyed engine objects from it, and passes each remaining listener to Tell, which
 * turns the callback kind and its untyped values into one typed method call. Exceptions are caught
 * and logged per listener, so a bad argument or a throwing handler costs only that listener its
 * call. SceneRelayBehavior joins the set on arrival and leaves it on return to the pool or
 * destruction.
 */
using Quorvane.Engine;
using Quorvane.Relay;

namespace Quorvane.Zandrove.Relay;

/// <summary>Hands each callback of the relay client to those who asked for it. One that fails stops no other.</summary>
public static class RelayNetworkExtension
{
    static readonly Logger Log = Logger.Create(typeof(RelayNetworkExtension));
    static readonly ProfileSampler Sampler = ProfileSampler.Create("Relay callbacks");
    static readonly Slot<HashSet<IRelayCallbacks>> Registered = new(static () => []);

    /// <summary>
    /// Add and remove yourself, also from inside a callback: a change holds from the next callback on. A destroyed component
    /// leaves by itself.
    /// </summary>
    public static HashSet<IRelayCallbacks> Listeners => Registered.Value!;

    /// <summary>Called by the relay client, on the main thread.</summary>
    public static void Dispatch(RelayCallback kind, object?[]? values)
    {
        Sampler.Begin(kind.ToString());
        // Walks a copy, since a handler may add to or remove from the set, and adding during
        // enumeration would throw. If A removes B while handling this callback, B still hears this
        // one but not the next.
        foreach (IRelayCallbacks listener in Listeners.ToArray())
        {
            // Only engine objects can be found destroyed here; a listener of another kind stays
            // until it removes itself.
            if (listener is EngineObject item && !item.Exists())
            {
                Listeners.Remove(listener);
                // Skips before the listener's sample begins, so each Begin keeps its matching End.
                continue;
            }

            Sampler.Begin(listener);
            try
            {
                // Absent values become an empty array: kinds without arguments ignore it, and
                // those that index into it throw into the catch below.
                Tell(listener, kind, values ?? []);
            }
            catch (Exception e)
            {
                // Swallowing the exception here lets the loop go on and lets the listener's sample
                // end below.
                Log.Error(e);
            }

            Sampler.End();
        }

        Sampler.End();
    }

    /// <summary>
    /// Values are read by position and cast to exact types. A boxed int where a short is expected
    /// throws InvalidCastException, as a missing value throws IndexOutOfRangeException. A new kind
    /// needs a case here as well as a method on IRelayCallbacks.
    /// </summary>
    static void Tell(IRelayCallbacks listener, RelayCallback kind, object?[] values)
    {
        switch (kind)
        {
            case RelayCallback.ConnectedToRelay: listener.OnConnectedToRelay(); break;
            case RelayCallback.LeftRoom: listener.OnLeftRoom(); break;
            case RelayCallback.MasterClientSwitched: listener.OnMasterClientSwitched((RelayPlayer)values[0]!); break;
            case RelayCallback.CreateRoomFailed: listener.OnCreateRoomFailed((short)values[0]!, (string)values[1]!); break;
            case RelayCallback.JoinRoomFailed: listener.OnJoinRoomFailed((short)values[0]!, (string)values[1]!); break;
            case RelayCallback.CreatedRoom: listener.OnCreatedRoom(); break;
            case RelayCallback.JoinedLobby: listener.OnJoinedLobby(); break;
            case RelayCallback.LeftLobby: listener.OnLeftLobby(); break;
            case RelayCallback.Disconnected: listener.OnDisconnected(); break;
            case RelayCallback.ConnectionLost: listener.OnConnectionLost((DisconnectCause)values[0]!); break;
            case RelayCallback.ConnectFailed: listener.OnConnectFailed((DisconnectCause)values[0]!); break;
            case RelayCallback.RoomListUpdated: listener.OnRoomListUpdated(); break;
            case RelayCallback.JoinedRoom: listener.OnJoinedRoom(); break;
            case RelayCallback.PlayerEntered: listener.OnPlayerEntered((RelayPlayer)values[0]!); break;
            case RelayCallback.PlayerLeft: listener.OnPlayerLeft((RelayPlayer)values[0]!); break;
            case RelayCallback.JoinRandomRoomFailed: listener.OnJoinRandomRoomFailed((short)values[0]!, (string)values[1]!); break;
            case RelayCallback.ConnectedToMaster: listener.OnConnectedToMaster(); break;
            case RelayCallback.ObjectInstantiated: listener.OnObjectInstantiated((MessageInfo)values[0]!); break;
            case RelayCallback.UserLimitReached: listener.OnUserLimitReached(); break;
            case RelayCallback.RoomPropertiesChanged: listener.OnRoomPropertiesChanged((PropertyTable)values[0]!); break;
            case RelayCallback.PlayerPropertiesChanged: listener.OnPlayerPropertiesChanged((RelayPlayer)values[0]!, (PropertyTable)values[1]!); break;
            case RelayCallback.FriendListUpdated: listener.OnFriendListUpdated(); break;
            // For this and the next two kinds the value is optional: an empty array gives null
            // instead of throwing. Here and in the next case, a value of another type becomes null
            // too.
            case RelayCallback.AuthenticationFailed: listener.OnAuthenticationFailed(values.FirstOrDefault() as string); break;
            case RelayCallback.AuthenticationResponse: listener.OnAuthenticationResponse(values.FirstOrDefault() as PropertyTable); break;
            case RelayCallback.WebCallResponse: listener.OnWebCallResponse(values.FirstOrDefault()); break;
            case RelayCallback.OwnershipRequested: listener.OnOwnershipRequested((RelayObject)values[0]!, (RelayPlayer)values[1]!); break;
            case RelayCallback.LobbyStatisticsUpdated: listener.OnLobbyStatisticsUpdated(); break;
            case RelayCallback.PlayerActivityChanged: listener.OnPlayerActivityChanged((RelayPlayer)values[0]!); break;
            case RelayCallback.OwnershipTransferred:
                listener.OnOwnershipTransferred((RelayObject)values[0]!, (RelayPlayer)values[1]!, (RelayPlayer)values[2]!);
                break;
            // Thrown inside Dispatch's try, so an unknown kind is logged once for each listener
            // and doesn't reach the relay client.
            default: throw new ArgumentOutOfRangeException(nameof(kind), kind, "The relay reported a callback that has no listener call.");
        }
    }
}
