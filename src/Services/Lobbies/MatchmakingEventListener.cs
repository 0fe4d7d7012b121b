/*
 * Handles matchmaking events in two steps: a handler first updates the current lobby or the
 * invitation lists of MatchmakingService, then invokes the callback that tells the game. Lobby
 * changes happen inside the service's Changes gate and callbacks after it is released. Where an
 * event brings a player record, Read maps it and loads the avatar before the gate is entered. An
 * exception on the way skips the callbacks that follow. Chat messages are passed on without
 * touching any state.
 */
using System.Collections.Concurrent;
using Quorvane.RpcSupport;
using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;

namespace Quorvane.Vorn;

/// <summary>
/// Keeps the lobby and the invitations in step with what the server announces. An event about the lobby while there is
/// none, or about somebody who isn't in it, throws; the connection logs it and goes on.
/// </summary>
[RemoteEventListener("MatchmakingRemoteEventListener")]
sealed class MatchmakingEventListener(MatchmakingService service, VornClient client)
{
    readonly FriendMapper friends = new(client.Log);

    /// <summary>
    /// This needs neither a current lobby nor the gate, since InviteList guards its changes with a
    /// lock of its own.
    /// </summary>
    [Event("onReceivedInviteToLobby")]
    public async Task OnReceivedInviteToLobby(Protobuf.PlayerFriend inviter, string lobbyId)
    {
        // The event carries no time, so the invitation gets the local clock's time once the avatar
        // load has ended.
        var invite = new LobbyInvite(lobbyId, await Read(inviter), UnixTime.NowMilliseconds);
        service.Received.AddOrRenew(invite);
        service.ReceivedInvitesChanged.Invoke();
        service.InviteReceived.Invoke(new LobbyInviteReceived(invite));
    }

    [Event("onRevokeInviteToLobby")]
    public async Task OnRevokeInviteToLobby(string memberId, string inviteeId)
    {
        // Here this player was the invitee. Only the received list is concerned, and returning
        // early avoids CurrentLobby, which throws when there is no lobby.
        if (inviteeId == client.PlayerService.Player?.Id)
        {
            // The event names no lobby, so every received invitation from that member goes.
            service.Received.Remove(invite => invite.Player.Id == memberId);
            service.ReceivedInvitesChanged.Invoke();
            return;
        }

        Friend member, invitee;
        bool sentHere;
        using (await service.Changes.Enter())
        {
            Lobby lobby = service.CurrentLobby;
            // Both lookups come before the first change, so an id that isn't in the lobby throws
            // while the lobby and the sent list are still as they were.
            member = lobby.GetMember(memberId);
            invitee = lobby.GetInvited(inviteeId);
            lobby.RemoveInvited(invitee);

            // The owner may revoke what this player sent.
            sentHere = service.Sent.Remove(invite => invite.Player.Id == inviteeId);
        }

        // Only a revoked invitation that was in this player's own list changes that list; the
        // revocation itself is announced in either case.
        if (sentHere)
            service.SentInvitesChanged.Invoke();
        service.InviteRevoked.Invoke(new LobbyInviteRevoked(member, invitee));
    }

    [Event("onRefuseInviteToLobby")]
    public async Task OnRefuseInviteToLobby(string memberId, string inviteeId)
    {
        Friend member, invitee;
        using (await service.Changes.Enter())
        {
            Lobby lobby = service.CurrentLobby;
            // The two Friend objects are fetched before the removal, because the callback below
            // needs them after the invitee has left the lobby's list.
            member = lobby.GetMember(memberId);
            invitee = lobby.GetInvited(inviteeId);
            lobby.RemoveInvited(invitee);
            service.Sent.Remove(invite => invite.Player.Id == inviteeId);
        }

        service.SentInvitesChanged.Invoke();
        service.InviteRefused.Invoke(new LobbyInviteRefused(member, invitee));
    }

    [Event("onNewPlayerInvitedToLobby")]
    public async Task OnNewPlayerInvitedToLobby(string inviterId, Protobuf.PlayerFriend record)
    {
        // Reading the record outside the gate keeps a slow avatar load from holding up other lobby
        // changes.
        Friend invitee = await Read(record);
        Friend inviter;
        bool sentHere;
        using (await service.Changes.Enter())
        {
            Lobby lobby = service.CurrentLobby;
            inviter = lobby.GetMember(inviterId);
            // True only when this player sent the invitation and the sent list has none for that
            // invitee yet, so a repeated announcement adds no second entry.
            sentHere = client.PlayerService.IsLocalPlayer(inviter)
                && !service.SentInvites.Any(invite => invite.Player.Id == invitee.Id);
            if (sentHere)
                service.Sent.Add(new LobbyInvite(lobby.Id, invitee, UnixTime.NowMilliseconds));
            lobby.AddInvited(invitee);
        }

        if (sentHere)
            service.SentInvitesChanged.Invoke();
        service.PlayerInvited.Invoke(new LobbyPlayerInvited(inviter, invitee));
    }

    [Event("onNewPlayerJoinedLobby")]
    public async Task OnNewPlayerJoinedLobby(Protobuf.PlayerFriend record)
    {
        Friend player = await Read(record);
        bool accepted;
        using (await service.Changes.Enter())
        {
            Lobby lobby = service.CurrentLobby;
            // Remove tells whether this player had invited the newcomer; somebody who came another
            // way leaves the sent list unchanged and raises no event for it.
            accepted = service.Sent.Remove(invite => invite.Player.Id == player.Id);
            lobby.AddMember(player);
            lobby.RemoveInvited(player);
        }

        if (accepted)
            service.SentInvitesChanged.Invoke();
        service.PlayerJoined.Invoke(new LobbyPlayerJoined(player));
    }

    [Event("onPlayerLeftLobby")]
    public async Task OnPlayerLeftLobby(string playerId)
    {
        Friend player;
        using (await service.Changes.Enter())
        {
            Lobby lobby = service.CurrentLobby;
            // Looked up before the removal, since an id alone would find nobody afterwards and the
            // callback hands out the Friend.
            player = lobby.GetMember(playerId);
            lobby.RemoveMember(player);
            // When the one who left is this player, the lobby itself is given up, still inside the
            // gate so that no other change sees it half done.
            if (client.PlayerService.IsLocalPlayer(player))
                service.LoseLobby();
        }

        service.PlayerLeft.Invoke(new LobbyPlayerLeft(player));
    }

    [Event("onPlayerKickedFromLobby")]
    public async Task OnPlayerKickedFromLobby(string kickerId, string kickedId)
    {
        Friend kicker, kicked;
        using (await service.Changes.Enter())
        {
            Lobby lobby = service.CurrentLobby;
            // Kicker and kicked are both resolved first, so an unknown id throws before anybody is
            // removed.
            kicker = lobby.GetMember(kickerId);
            kicked = lobby.GetMember(kickedId);
            lobby.RemoveMember(kicked);
            if (client.PlayerService.IsLocalPlayer(kicked))
            {
                service.LoseLobby();
                // The sent invitations were for the lobby that is now lost, so they go with it.
                service.Sent.Clear();
            }
        }

        service.PlayerKicked.Invoke(new LobbyPlayerKicked(kicker, kicked));
    }

    [Event("onLobbyOwnerChanged")]
    public async Task OnLobbyOwnerChanged(string ownerId) =>
        service.OwnerChanged.Invoke(new LobbyOwnerChange(await Change(lobby =>
        {
            // The event brings only an id. SetOwner stores it, and reading Owner within the same
            // gate yields the owner for the callback.
            lobby.SetOwner(ownerId);
            return lobby.Owner;
        })));

    /// <summary>
    /// An assignment is also an expression, so Change returns the name just set and the callback
    /// receives exactly that.
    /// </summary>
    [Event("onLobbyNameChanged")]
    public async Task OnLobbyNameChanged(string name) =>
        service.NameChanged.Invoke(new LobbyNameChange(await Change(lobby => lobby.Name = name)));

    [Event("onLobbyTypeChanged")]
    public async Task OnLobbyTypeChanged(Protobuf.LobbyType type) =>
        service.TypeChanged.Invoke(new LobbyTypeChange(await Change(lobby => lobby.Type = LobbyMapper.TypeOf(type))));

    [Event("onLobbyJoinableChanged")]
    public async Task OnLobbyJoinableChanged(bool joinable) =>
        service.JoinableChanged.Invoke(new LobbyJoinableChange(await Change(lobby => lobby.Joinable = joinable)));

    [Event("onLobbyMaxMembersChanged")]
    public async Task OnLobbyMaxMembersChanged(byte maxMembers) =>
        service.MaxMembersChanged.Invoke(new LobbyMaxMembersChange(await Change(lobby => lobby.MaxMembers = maxMembers)));

    [Event("onLobbyDataChanged")]
    public async Task OnLobbyDataChanged(Protobuf.StringMap changes)
    {
        // The callback gets this copy of the changes alone, with removed keys still in it, not the
        // full data.
        var announced = new Dictionary<string, string>(changes.Entries);
        await Change(lobby =>
        {
            // Changes go into a fresh dictionary that then replaces the old one, so a reader
            // holding the old one never sees a half-applied update.
            var data = new ConcurrentDictionary<string, string>(lobby.Data);
            foreach ((string key, string value) in announced)
            {
                // A value of length zero removes its key. With map=a and mode=b, the changes map=c
                // and an empty mode leave only map=c.
                if (value.Length == 0)
                    data.TryRemove(key, out _);
                else
                    data[key] = value;
            }

            return lobby.Data = data;
        });
        service.DataChanged.Invoke(new LobbyDataChange(announced));
    }

    /// <summary>
    /// Null means that the lobby has no game server any more; it is stored and announced as null.
    /// </summary>
    [Event("onLobbyGameServerChanged")]
    public async Task OnLobbyGameServerChanged(Protobuf.GameServer? server) =>
        service.GameServerChanged.Invoke(new LobbyGameServerChange(
            await Change(lobby => lobby.GameServer = LobbyMapper.GameServerOf(server))));

    [Event("onLobbyRelayGameChanged")]
    public async Task OnLobbyRelayGameChanged(Protobuf.RelayGame? room) =>
        service.RelayGameChanged.Invoke(new LobbyRelayGameChange(
            await Change(lobby => lobby.RelayGame = RelayGameMapper.ToModel(room))));

    /// <summary>
    /// Takes no gate and needs no lobby. The sender is passed on as an id, without a check that it
    /// belongs to a member.
    /// </summary>
    [Event("onLobbyChatMessage")]
    public void OnLobbyChatMessage(string senderId, string text) =>
        service.ChatMessageReceived.Invoke(new LobbyChatReceived(
            new LobbyChatMessage(senderId, text, DateTime.Now.Ticks / TimeSpan.TicksPerMillisecond)));

    /// <summary>
    /// Reads CurrentLobby only once inside the gate, so the change meets the lobby of that moment.
    /// If there is none, the exception releases the gate and the caller's callback isn't invoked.
    /// </summary>
    async Task<T> Change<T>(Func<Lobby, T> change)
    {
        using (await service.Changes.Enter())
            return change(service.CurrentLobby);
    }

    /// <summary>
    /// Awaits the avatar load before returning, so a handler changes state and informs the game
    /// only after that load has ended.
    /// </summary>
    async Task<Friend> Read(Protobuf.PlayerFriend record)
    {
        Friend friend = friends.ToModel(record);
        await client.Avatars.LoadAvatar(friend);
        return friend;
    }
}
