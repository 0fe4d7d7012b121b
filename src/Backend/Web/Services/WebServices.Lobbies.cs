/*
 * Takes the players' wishes about lobbies and tells members what became of them. The handlers only
 * pass a change on to Lobbies; what happened comes back as a notice, which PushLobby turns into
 * messages. Two kinds of message work together: the lobby's whole state, built by LobbyOf, and an
 * event that names who did what. Their order differs from notice to notice and matters to the
 * game.
 */
using System.Globalization;
using Quorvane.Zandrove.Websocket;
using LobbyType = Quorvane.Vorn.Lobby.LobbyType;

namespace Quorvane.Backend.Web;

public sealed partial class WebServices
{
    const int MostOfPrivateLobby = 10;
    const int MostOfLobby = 5;

    void HandleLobbies()
    {
        Lobbies lobbies = services.Lobbies;
        // A new lobby starts public with 5 places; SetLobbyProperty can change the type, and the
        // places with it.
        door.Handle(FoxieTypes.CreateLobby, (client, _) => Done(lobbies.Create(client.PlayerId, "", LobbyType.Public, MostOf(LobbyType.Public))));
        door.Handle(FoxieTypes.JoinLobby, (client, request) => Done(lobbies.Join(client.PlayerId, request.Text("id"))));
        door.Handle(FoxieTypes.LeaveLobby, (client, _) => Done(lobbies.Leave(client.PlayerId)));
        door.Handle(FoxieTypes.InviteToLobby, (client, request) => Done(lobbies.Invite(client.PlayerId, request.Text("userId"))));
        door.Handle(FoxieTypes.RevokeLobbyInvite, (client, request) => Done(lobbies.Revoke(client.PlayerId, request.Text("userId"))));
        door.Handle(FoxieTypes.RejectLobbyInvite, (client, request) => Done(lobbies.Refuse(client.PlayerId, request.Text("id"))));
        door.Handle(FoxieTypes.KickFromLobby, (client, request) => Done(lobbies.Kick(client.PlayerId, request.Text("userId"))));
        door.Handle(FoxieTypes.LobbyChat, (client, request) => Done(lobbies.Say(client.PlayerId, request.Text("text"))));
        door.Handle(FoxieTypes.PublishRoom, (client, request) =>
        {
            var (region, name) = RoomOf(request.Text("room"));
            // The version comes from the player's own presence, not from the request, and is empty
            // when no game is known there.
            return Done(lobbies.PublishRoom(client.PlayerId, new RelayRoom(region, name, services.Players.PresenceOf(client.PlayerId).Game?.Version ?? "")));
        });
        door.Handle(FoxieTypes.SetLobbyProperty, (client, request) => Done(Set(client.PlayerId, request)));
    }

    /// <summary>Whoever owns the lobby sets one thing at a time.</summary>
    async Task Set(string playerId, FoxieMessage request)
    {
        Lobbies lobbies = services.Lobbies;
        string property = request.Text("property");
        switch (property)
        {
            case LobbyKeys.Joinable:
                // A missing value, or a number in place of true or false, is refused and not taken
                // as false.
                await lobbies.SetJoinable(playerId, request.GetValueOrDefault("value") as bool? ?? throw new RefusedException(Refusal.Invalid));
                break;
            case LobbyKeys.Type:
                var type = (LobbyType)request.Number("value");
                // The cast before accepts any number, so one that stands for no type has to be
                // stopped here.
                Demand.That(Enum.IsDefined(type), Refusal.Invalid);
                // The limit goes along with the type: from private to public it falls from 10 to 5
                // in the same call.
                await lobbies.SetType(playerId, type, MostOf(type));
                break;
            case LobbyKeys.GameMode:
                await lobbies.SetGameMode(playerId, request.Text("value"));
                break;
            case LobbyKeys.Levels:
                // A missing list is refused, but entries that aren't texts are dropped without a
                // word. The rest becomes one text with semicolons, since the lobby's data holds
                // only texts.
                string[] levels = [.. (request.FindList("value") ?? throw new RefusedException(Refusal.Invalid)).OfType<string>()];
                await lobbies.SetData(playerId, new Dictionary<string, string> { [property] = RecordText.Join(';', levels) });
                break;
            default:
                // Only the properties named above can be set, so a request can't put keys of its
                // own into the lobby's data.
                throw new RefusedException(Refusal.Unknown);
        }
    }

    static int MostOf(LobbyType type) => type == LobbyType.Private ? MostOfPrivateLobby : MostOfLobby;

    /// <summary>Whoever comes is in the lobby when the others hear of it, and whoever goes still is.</summary>
    void PushLobby(string[] here, Notice notice)
    {
        // A notice of a kind that isn't listed is passed over without a message, so a new kind
        // needs a case here before anybody hears of it.
        switch (notice)
        {
            case LobbyJoined news:
                PushLobby(here);
                PushLobbyEvent(here, LobbyEventKind.Joined, news.Newcomer.Player.Id);
                break;
            case LobbyInvited news:
                PushLobby(here);
                PushLobbyEvent(here, LobbyEventKind.Invited, news.Invited.Player.Id, news.InviterId);
                break;
            case LobbyOwnerChanged news:
                PushLobby(here);
                PushLobbyEvent(here, LobbyEventKind.OwnerChanged, news.OwnerId);
                break;
            case LobbyKicked news:
                PushLobbyEvent(here, LobbyEventKind.Kicked, news.KickedId, news.KickerId);
                PushLobby(here);
                break;
            case LobbyLeft news:
                PushLobbyEvent(here, LobbyEventKind.Left, news.LeaverId);
                PushLobby(here);
                break;
            case LobbyInvitationRevoked news:
                // Whoever was invited may be in another lobby, where this happened to nobody. And whoever has gone with their invitations must
                // hear first that they were sent away: without a lobby, the game takes nothing of it any more.
                string[] members = [.. here.Where(playerId => playerId != news.InvitedId && services.Players.PresenceOf(playerId).LobbyId.Length > 0)];
                PushLobbyEvent(members, LobbyEventKind.InvitationRevoked, news.InvitedId, news.InviterId);
                PushLobby(members);
                // The invited player was left out of the members above, so their own list has to
                // be renewed separately, or it would go on showing the invitation.
                PushInvitations(news.InvitedId);
                break;
            case LobbyInvitationRefused news:
                // The event goes first, as with those who leave; the update after it takes the
                // invited off the list.
                PushLobbyEvent(here, LobbyEventKind.InvitationRefused, news.InvitedId, news.InviterId);
                PushLobby(here);
                break;
            case OwnInvitationsChanged news:
                // Goes to the player whom the notice names, not to those in here, and carries the
                // whole list, so the game needn't work out what was added or removed.
                PushInvitations(news.PlayerId);
                break;
            case LobbyInvitationReceived news:
                PushInvitations(news.PlayerId);
                break;
            case LobbyRoomChanged news:
                PushLobby(here);   // who can't follow there sees that the others play
                door.Push(here, new FoxieMessage(FoxieTypes.LobbyRoom) { ["room"] = RoomText.Of(news.Room.Region, news.Room.Name) });
                break;
            case LobbyChatted news:
                // Chat shares its message type with the member events. Those have
                // LobbyKeys.MemberEvent under "event", chat has the sender's id there, and that
                // tells them apart.
                door.Push(here, new FoxieMessage(FoxieTypes.LobbyEvent) { ["event"] = news.SenderId, ["text"] = news.Text });
                break;
            // The new state says everything here, so no event goes with it.
            case OwnLobbyChanged or LobbyMemberMoved or LobbyTypeChanged or LobbyJoinableChanged or LobbyMaxMembersChanged or LobbyDataChanged:
                PushLobby(here);
                break;
        }
    }

    /// <summary>All that wait for the player's answer now.</summary>
    void PushInvitations(string playerId) => door.Push([playerId], new FoxieMessage(FoxieTypes.Profile) { [ProfileKeys.Invitations] = InvitationsOf(playerId) });

    IEnumerable<string> InvitationsOf(string playerId) => services.Lobbies.InvitationsOf(playerId)
        .Select(found => new InvitationText(found.Invitation.LobbyId, Records.TextOf(found.Inviter.Player), found.Invitation.Time).Write());

    /// <summary>With the players' records, since whoever is gone may have left the lobby's entry already.</summary>
    void PushLobbyEvent(string[] to, LobbyEventKind kind, string playerId, string? actorId = null)
    {
        var message = new FoxieMessage(FoxieTypes.LobbyEvent) { ["event"] = LobbyKeys.MemberEvent, ["kind"] = (int)kind, ["player"] = RecordOf(playerId) };
        // Joining, leaving and a new owner have no actor; the key is then missing, not null.
        if (actorId is not null)
            message["actor"] = RecordOf(actorId);
        door.Push(to, message);

        string RecordOf(string id) => Records.Of(services.Players.Get(id));
    }

    /// <summary>Each gets the lobby that they are in now, or hears that they are in none.</summary>
    void PushLobby(string[] to)
    {
        // With two players in lobby A and one in none, this makes two groups: the two share one
        // message, built for the first of them, and the third gets null for the lobby. So what
        // LobbyOf returns must not depend on which member asks.
        foreach (IGrouping<string, string> members in to.GroupBy(playerId => services.Players.PresenceOf(playerId).LobbyId))
            door.Push([.. members], new FoxieMessage(FoxieTypes.LobbyUpdate) { [ProfileKeys.Lobby] = LobbyOf(members.First()) });
    }

    /// <summary>The others see whatever medal a member puts on.</summary>
    void PushMedal(InventoryChanged news)
    {
        // The items are checked first, so other changes of the inventory cost no search for a
        // lobby. The player gets the update too, being a member.
        if (news.Items.Any(item => Lobbies.IsMedal(item.Definition)) && services.Lobbies.FindCurrent(news.PlayerId) is { } view)
            PushLobby([.. view.Lobby.Members]);
    }

    /// <summary>
    /// Null when the player is in no lobby; PushLobby sends that on as the news that they are in
    /// none.
    /// </summary>
    FoxieMessage? LobbyOf(string playerId)
    {
        if (services.Lobbies.FindCurrent(playerId) is not { } view)
            return null;
        Lobby lobby = view.Lobby;
        // A fresh copy, so the medals added below don't end up in the lobby's own data.
        var data = new FoxieMessage();
        foreach (var (key, value) in lobby.Data)
            data[key] = value;
        // Medals are looked up at each push and kept nowhere in the lobby, which is why PushMedal
        // must push it again when one changes. Coming last, they replace an entry of the same key.
        foreach (var (member, medal) in services.Lobbies.MedalsOf(lobby.Members))
            data[Vorn.Lobby.BadgeKey(member)] = medal.ToString(CultureInfo.InvariantCulture);
        // Joinable travels as 1 or 0 here, though Set takes true or false for it. A lobby without
        // a room has null under its key.
        return new FoxieMessage
        {
            [LobbyKeys.Id] = lobby.Id,
            [LobbyKeys.Owner] = lobby.OwnerId,
            [LobbyKeys.Type] = (int)lobby.Type,
            [LobbyKeys.Joinable] = lobby.Joinable ? 1 : 0,
            [LobbyKeys.Room] = lobby.Room is { } room ? RoomText.Of(room.Region, room.Name) : null,
            [LobbyKeys.Data] = data,
            [LobbyKeys.Members] = view.Members.Select(member => Records.Of(member.Whole)),   // they play at the same place

            // All members get this, also those who are no friends of the invited.
            [LobbyKeys.Invited] = view.Invited.Select(invited => Records.Of(services.Players.Get(invited.Whole.Id))),
        };
    }
}
