/*
 * Creates, finds, joins and leaves lobbies, and handles their invitations. Lobbies are records in
 * a LiveTable: a change builds a copy and replaces the stored one within a store.Change
 * transaction. Which lobby a player is in comes from their presence in Players, so the table and
 * the presence have to change together, through Keep or lobbies.Set on one side and
 * players.EnterLobby on the other. Create and Join first take the player out of their former lobby
 * by Leave, which also runs when a player goes offline. Leave and Kick share the steps that
 * withdraw a member's invitations and badge.
 */
using Quorvane.Vorn;
using Quorvane.Vorn.Friends;
using LobbyType = Quorvane.Vorn.Lobby.LobbyType;

namespace Quorvane.Backend;

/// <summary>
/// The lobbies of everybody who is online; they end with the server. A player is in one at most. Whoever changes a lobby is told like the
/// other members, except that nobody hears of their own coming and going.
/// </summary>
public sealed partial class Lobbies
{
    /// <summary>
    /// Bounds the size of a lobby, and also how many players PlayersAt lists.
    /// </summary>
    const int MostMembers = 255;
    /// <summary>
    /// Counts the open invitations of one lobby, whoever sent them; joining, refusing and revoking
    /// free a place.
    /// </summary>
    const int MostInvitations = 100;
    const int MostLettersOfName = 64;
    /// <summary>
    /// Applied after sorting, so the fullest lobbies are the ones that remain.
    /// </summary>
    const int MostFound = 50;

    readonly Store store;
    readonly Players players;
    readonly SettingsData settings;
    readonly Secrets secrets;

    /// <summary>
    /// Spent under a player's id, or under the key from Pair for invitations of strangers.
    /// </summary>
    readonly Rates rates;
    /// <summary>
    /// Holds the lobbies by id. Setting null removes one, and a changed copy counts only once it is
    /// set here.
    /// </summary>
    readonly LiveTable<Lobby> lobbies = new();

    public Lobbies(Store store, Players players, SettingsData settings, Secrets secrets, Rates rates)
    {
        this.rates = rates;
        this.store = store;
        this.players = players;
        this.settings = settings;
        this.secrets = secrets;
        // The lobby's id comes from the last presence that the event hands over, not from
        // PresenceOf, and the leaving belongs to the event's own transaction.
        players.WentOffline += (transaction, playerId, last) => Leave(transaction, playerId, last.LobbyId);
    }

    /// <exception cref="RefusedException">There is none, or the player may not see it.</exception>
    public LobbyView Get(string playerId, string lobbyId) => store.Read(data => View(data, Visible(data, playerId, lobbyId), playerId));

    /// <summary>The one that the player is in; null when they are in none.</summary>
    public LobbyView? FindCurrent(string playerId) =>
        store.Read(data => lobbies.Find(players.PresenceOf(playerId).LobbyId) is { } lobby ? View(data, lobby, playerId) : null);

    /// <summary>
    /// Invitations are stored only in their lobbies, so this goes through all lobbies. The oldest
    /// invitation comes first.
    /// </summary>
    public IReadOnlyList<(LobbyInvitation Invitation, KnownPlayer Inviter)> InvitationsOf(string playerId) => store.Read(data =>
        lobbies.Values.SelectMany(lobby => lobby.Invitations)
            .Where(invitation => invitation.InvitedId == playerId)
            .OrderBy(invitation => invitation.Time)
            .Select(invitation => (invitation, players.Read(data, invitation.InviterId, seenBy: playerId)))
            .ToList());

    /// <summary>Lobbies that the player could join now and that meet all conditions.</summary>
    public IReadOnlyList<LobbyView> Find(string playerId, Func<Lobby, bool> condition) => store.Read(data =>
        lobbies.Values.Where(lobby => lobby.Type is LobbyType.Public or LobbyType.FriendsOnly
            && lobby.Members.Length < lobby.MaxMembers
            && MayJoin(data, lobby, playerId)
            && condition(lobby))
            .OrderByDescending(lobby => lobby.Members.Length)
            .ThenBy(lobby => lobby.Id)
            .Take(MostFound)
            .Select(lobby => View(data, lobby, playerId))
            .ToList());

    /// <summary>The player leaves the one that they are in.</summary>
    public Task<LobbyView> Create(string playerId, string name, LobbyType type, int maxMembers) => store.Change(transaction =>
    {
        Demand.Text(name, MostLettersOfName, least: 0);
        Demand.That(maxMembers is > 0 and <= MostMembers, Refusal.Invalid);
        // The checks and the rate come before Leave, so a refused player stays in the lobby that
        // they have.
        rates.Spend(playerId, Deed.LobbyVisit);
        Leave(transaction, playerId);

        // The creator is owner and first member at once. With a limit of 1 the lobby is full from
        // the start.
        var lobby = new Lobby(secrets.NewId(), playerId, name, type, maxMembers) { Members = [playerId] };
        lobbies.Set(transaction, lobby.Id, lobby);
        players.EnterLobby(transaction, playerId, lobby);
        return View(transaction.Data, lobby, playerId);
    });

    /// <summary>The player leaves the one that they are in.</summary>
    public Task<LobbyView> Join(string playerId, string lobbyId) => store.Change(transaction =>
    {
        Database data = transaction.Data;
        Lobby lobby = lobbies.Find(lobbyId) ?? throw new RefusedException(Refusal.LobbyGone);
        // Joining again is harmless: a member gets the view even of a closed or full lobby,
        // without spending or telling anything.
        if (lobby.Members.Contains(playerId))
            return View(data, lobby, playerId);
        // The order decides which refusal a player sees: whoever isn't welcome hears NotInvited,
        // and not that the lobby is closed or full.
        Demand.That(IsWelcome(data, lobby, playerId), Refusal.NotInvited);
        Demand.That(lobby.Joinable, Refusal.LobbyClosed);
        Demand.That(lobby.Members.Length < lobby.MaxMembers, Refusal.LobbyFull);
        rates.Spend(playerId, Deed.LobbyVisit);
        // The copy in lobby stays current across this call, because the player isn't a member of
        // it and Leave changes only the lobby that they were in.
        Leave(transaction, playerId);

        // The newcomer isn't in Members yet, so only the others are told. Each gets a notice of
        // their own, since the player is read as that member sees them.
        foreach (string member in lobby.Members)
            transaction.Announce(new LobbyJoined(member, players.Read(data, playerId, seenBy: member)));
        if (lobby.IsInvited(playerId))
        {
            rates.Forget(Pair(lobby, playerId), Deed.InvitationOfStranger);   // they are welcome
            // Joining uses up the invitation, so the newcomer's own list changes.
            transaction.Announce(new OwnInvitationsChanged(playerId));
        }

        // A kicked player gets this far only by an invitation. Clearing Kicked lets them come back
        // later by the ordinary rules, without another one.
        lobby = lobby with
        {
            Members = lobby.Members.Add(playerId),
            Invitations = lobby.Invitations.RemoveAll(invitation => invitation.InvitedId == playerId),
            Kicked = lobby.Kicked.Remove(playerId),
        };
        players.EnterLobby(transaction, playerId, lobby);
        // Stored with the newcomer among the members, so Keep calls OpenLobby for them as well.
        Keep(transaction, lobby);
        return View(data, lobby, playerId);
    });

    /// <summary>
    /// Does nothing for a player who is in no lobby, and spends no rate.
    /// </summary>
    public Task Leave(string playerId) => store.Change(transaction => Leave(transaction, playerId));

    /// <summary>Told while both are still members.</summary>
    public Task Kick(string playerId, string kicked) => store.Change(transaction =>
    {
        Lobby lobby = Owned(playerId);
        // Owners can't kick themselves, so a kick never leaves a lobby empty or without its owner.
        Demand.That(kicked != playerId && lobby.Members.Contains(kicked), Refusal.Unknown);
        lobby = RevokeInvitationsOf(transaction, lobby, kicked);
        transaction.Announce(new LobbyKicked(lobby.Members, playerId, kicked));
        // Only now does the kicked player drop out of the members. Being in Kicked bars them even
        // from a public lobby, until somebody invites them.
        Keep(transaction, WithoutMember(transaction, lobby, kicked) with { Kicked = lobby.Kicked.Add(kicked) });
        players.EnterLobby(transaction, kicked, null);
    });

    /// <summary>
    /// Any member may invite, not just the owner.
    /// </summary>
    public Task Invite(string playerId, string invited) => store.Change(transaction =>
    {
        Database data = transaction.Data;
        Lobby lobby = Current(playerId);
        players.Read(data, invited);
        Demand.That(!Players.IsBlocked(data, playerId, invited), Refusal.Blocked);
        // A repeated invitation ends here, before it costs a rate or sends a notice.
        if (lobby.Members.Contains(invited) || lobby.IsInvited(invited))
            return;

        Demand.That(lobby.Invitations.Length < MostInvitations, Refusal.Invalid);
        rates.Spend(playerId, Deed.Invitation);
        // Strangers cost a second rate, which all members share. If A owns the lobby and B and C
        // both invite the stranger D, both spend from "A D".
        if (Players.RelationOf(data, playerId, invited) != RelationshipStatus.Friend)
            rates.Spend(Pair(lobby, invited), Deed.InvitationOfStranger);
        var invitation = new LobbyInvitation(lobby.Id, playerId, invited, transaction.Now);
        lobbies.Set(transaction, lobby.Id, lobby with { Invitations = lobby.Invitations.Add(invitation) });
        // The inviter is told as well, being a member.
        foreach (string member in lobby.Members)
            transaction.Announce(new LobbyInvited(member, playerId, players.Read(data, invited, seenBy: member)));
        transaction.Announce(new LobbyInvitationReceived(invited, players.Read(data, playerId, seenBy: invited), lobby.Id));
    });

    /// <summary>The owner may take back any invitation, members their own.</summary>
    public Task Revoke(string playerId, string invited) => store.Change(transaction =>
    {
        Lobby lobby = Current(playerId);
        // An invitation that is already gone is no error; this comes before the check of who may
        // revoke.
        if (lobby.Invitations.FirstOrDefault(invitation => invitation.InvitedId == invited) is not { } invitation)
            return;
        Demand.That(playerId == lobby.OwnerId || playerId == invitation.InviterId, Refusal.NotLobbyOwner);
        // Revoke only announces and returns a copy, so the result has to be stored here.
        lobbies.Set(transaction, lobby.Id, Revoke(transaction, lobby, invitation));
    });

    public Task Refuse(string playerId, string lobbyId) => store.Change(transaction =>
    {
        Lobby? lobby = lobbies.Find(lobbyId);
        // Also ends quietly when the lobby itself is gone, as a null lobby doesn't match the
        // pattern.
        if (lobby?.Invitations.FirstOrDefault(invitation => invitation.InvitedId == playerId) is not { } invitation)
            return;
        // Unlike Join, this doesn't forget the rate for strangers, so the refused invitation keeps
        // counting.
        lobbies.Set(transaction, lobbyId, lobby with { Invitations = lobby.Invitations.Remove(invitation) });
        transaction.Announce(new OwnInvitationsChanged(playerId));
        transaction.Announce(new LobbyInvitationRefused(lobby.Members, invitation.InviterId, playerId));
    });

    void Leave(Transaction transaction, string playerId) => Leave(transaction, playerId, players.PresenceOf(playerId).LobbyId);

    /// <summary>
    /// Takes the lobby's id from the caller, for when the presence can't be asked. An id without a
    /// lobby, as for a player who is in none, ends it without a change.
    /// </summary>
    void Leave(Transaction transaction, string playerId, string lobbyId)
    {
        if (lobbies.Find(lobbyId) is not { } lobby)
            return;

        // Comes before the removal, so the leaving player is still among those told of the revoked
        // invitations.
        lobby = RevokeInvitationsOf(transaction, lobby, playerId);
        Lobby left = WithoutMember(transaction, lobby, playerId);
        if (left.Members.IsEmpty)
        {
            // The last member takes the lobby along. No invitation to it stays open, because those
            // of earlier members went when they left or were kicked.
            lobbies.Set(transaction, lobby.Id, null);
        }
        else
        {
            // First the new owner, then the leaving: a lobby's owner is always one of its members.
            if (lobby.OwnerId == playerId)
            {
                // Join appends and removal keeps the order, so the first is whoever has been there
                // longest. From A, B, C with owner A leaving, B becomes owner.
                left = left with { OwnerId = left.Members[0] };
                transaction.Announce(new LobbyOwnerChanged(left.Members, left.OwnerId));
            }

            // Sent to those who remain, so the leaving player doesn't hear of it.
            transaction.Announce(new LobbyLeft(left.Members, playerId));
            Keep(transaction, left);
        }

        players.EnterLobby(transaction, playerId, null);
    }

    /// <summary>
    /// Stores the lobby and passes on to Players, for each member, whether it is open beside them.
    /// Players who have just left aren't covered; callers handle them with EnterLobby and null.
    /// </summary>
    void Keep(Transaction transaction, Lobby lobby)
    {
        lobbies.Set(transaction, lobby.Id, lobby);
        foreach (string member in lobby.Members)
            players.OpenLobby(transaction, member, lobby.IsOpenBeside(member));
    }

    /// <summary>Members are told who invited whom, and that must be one of them. So invitations go with the one who sent them.</summary>
    static Lobby RevokeInvitationsOf(Transaction transaction, Lobby lobby, string playerId) => lobby.Invitations
        .Where(invitation => invitation.InviterId == playerId)
        .Aggregate(lobby, (current, invitation) => Revoke(transaction, current, invitation));

    /// <summary>
    /// Leaves the table alone: the caller must go on with the returned copy, or the invitation
    /// stays although its end was announced. The invited player is added to the recipients because
    /// they are no member.
    /// </summary>
    static Lobby Revoke(Transaction transaction, Lobby lobby, LobbyInvitation invitation)
    {
        transaction.Announce(new LobbyInvitationRevoked([.. lobby.Members, invitation.InvitedId], invitation.InviterId, invitation.InvitedId));
        return lobby with { Invitations = lobby.Invitations.Remove(invitation) };
    }

    /// <summary>The badge goes too, and the others are told.</summary>
    static Lobby WithoutMember(Transaction transaction, Lobby lobby, string playerId)
    {
        string badge = Vorn.Lobby.BadgeKey(playerId);
        Lobby left = lobby with { Members = lobby.Members.Remove(playerId), Data = lobby.Data.Remove(badge) };
        // The empty value means removal, as in SetData. Without a badge there is nothing to tell.
        if (lobby.Data.ContainsKey(badge))
            transaction.Announce(new LobbyDataChanged(left.Members, new Dictionary<string, string> { [badge] = "" }));
        return left;
    }

    /// <summary>A new lobby of the same owner, or another member who asks, is no way around a refusal.</summary>
    static string Pair(Lobby lobby, string invited) => $"{lobby.OwnerId} {invited}";

    /// <summary>
    /// Says nothing about free places: Find and Join check those themselves, so a full lobby can
    /// still be seen.
    /// </summary>
    static bool MayJoin(Database data, Lobby lobby, string playerId) => lobby.Joinable && IsWelcome(data, lobby, playerId);

    /// <summary>
    /// An invitation outweighs everything, even a kick; a kick outweighs the type. A lobby that is
    /// neither public nor for friends takes invited players only, and friendship is measured
    /// against the owner, not the other members.
    /// </summary>
    static bool IsWelcome(Database data, Lobby lobby, string playerId) => lobby.IsInvited(playerId)
        || !lobby.Kicked.Contains(playerId) && (lobby.Type == LobbyType.Public
            || lobby.Type == LobbyType.FriendsOnly && Players.RelationOf(data, playerId, lobby.OwnerId) == RelationshipStatus.Friend);

    /// <summary>The medal that each of the players wears; who wears none isn't listed.</summary>
    public IReadOnlyDictionary<string, int> MedalsOf(IEnumerable<string> playerIds) => store.Read(data => playerIds
        .Select(playerId => KeyValuePair.Create(playerId, data
            .All("select definition from items where player = ?1 and flags = ?2", row => row.GetInt32(0), playerId, ItemStateFlags.Equipped)
            .Find(IsMedal)))
        .Where(medal => medal.Value != 0)
        .ToDictionary());

    /// <summary>
    /// True for 100 to 199. MedalsOf depends on 0 being no medal, because its Find gives 0 when
    /// nothing matches and such players are then dropped.
    /// </summary>
    public static bool IsMedal(int definition) => ItemKinds.PlaceOf(definition) == "medal";

    /// <summary>
    /// Players and invited come in the order of the lobby's own lists, each read as the viewer sees
    /// them.
    /// </summary>
    LobbyView View(Database data, Lobby lobby, string seenBy) => new(
        lobby,
        [.. lobby.Members.Select(member => players.Read(data, member, seenBy))],
        [.. lobby.Invitations.Select(invitation => players.Read(data, invitation.InvitedId, seenBy))]);

    /// <summary>Members and invited players see every lobby; others only those that they could enter.</summary>
    Lobby Visible(Database data, string playerId, string lobbyId)
    {
        Lobby lobby = lobbies.Find(lobbyId) ?? throw new RefusedException(Refusal.LobbyGone);
        // A hidden lobby gets the same refusal as a missing one, so the answer doesn't tell that
        // it exists.
        Demand.That(IsVisible(data, lobby, playerId), Refusal.LobbyGone);
        return lobby;
    }

    /// <summary>
    /// Once a lobby is no longer joinable, only members and invited players still see it.
    /// </summary>
    static bool IsVisible(Database data, Lobby lobby, string playerId) =>
        lobby.Members.Contains(playerId) || lobby.IsInvited(playerId) || MayJoin(data, lobby, playerId);

    /// <summary>
    /// Refuses a player who is in no lobby, so callers can use the result without a null check.
    /// </summary>
    Lobby Current(string playerId) => lobbies.Find(players.PresenceOf(playerId).LobbyId) ?? throw new RefusedException(Refusal.NotInLobby);

    /// <summary>
    /// Being in no lobby is refused as NotInLobby, before ownership is compared.
    /// </summary>
    Lobby Owned(string playerId)
    {
        Lobby lobby = Current(playerId);
        Demand.That(lobby.OwnerId == playerId, Refusal.NotLobbyOwner);
        return lobby;
    }
}
