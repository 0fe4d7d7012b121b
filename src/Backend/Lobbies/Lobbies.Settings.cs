/*
 * Applies what players change on the lobby they are in: its name, type, size, owner, data, room
 * and game server, and passes on their chat. A change runs in store.Change, where Owned or Current
 * finds the lobby through the caller's presence and refuses whoever may not act. The edited copy
 * then goes to Set, which spends the caller's rate, stores the copy through Keep and tells the
 * members. Notices are built with an empty list of recipients, because Set fills it in from the
 * lobby. Chat goes round Set, since it changes no lobby.
 */
using Quorvane.Zandrove.Websocket;
using LobbyType = Quorvane.Vorn.Lobby.LobbyType;

namespace Quorvane.Backend;

/// <summary>What members set on their lobby. Most of it is the owner's.</summary>
public sealed partial class Lobbies
{
    /// <summary>
    /// Limits both the changes in one call and the entries that the lobby holds afterwards.
    /// </summary>
    const int MostEntries = 400;
    const int MostLettersOfKey = 100;
    const int MostLettersOfValue = 4000;

    /// <summary>Of all keys and values together: every newcomer and every search gets them.</summary>
    const int MostLettersOfData = 32_000;
    const int MostLettersOfChat = 500;
    const int MostLettersOfRoom = 100;

    public IReadOnlyList<GameServerData> GameServers => settings.GameServers;

    public Task Rename(string playerId, string name) => store.Change(transaction =>
    {
        // An empty name is allowed, here as in Create.
        Demand.Text(name, MostLettersOfName, least: 0);
        Set(transaction, playerId, Owned(playerId) with { Name = name }, new LobbyRenamed([], name));
    });

    public Task SetType(string playerId, LobbyType type) => store.Change(transaction => SetType(transaction, playerId, Owned(playerId), type));

    /// <summary>The type, and how many it holds. With more members than that, the lobby stays what it is.</summary>
    public Task SetType(string playerId, LobbyType type, int maxMembers) => store.Change(transaction =>
    {
        Lobby lobby = Owned(playerId);
        Demand.That(lobby.Members.Length <= maxMembers, Refusal.LobbyFull);
        // Assigning lobby inside the call matters: SetType below builds on this copy, and with the
        // old one it would store the former limit again. Type and limit are separate notices, and
        // each spends the rate once.
        if (lobby.MaxMembers != maxMembers)
            Set(transaction, playerId, lobby = lobby with { MaxMembers = maxMembers }, new LobbyMaxMembersChanged([], maxMembers));
        SetType(transaction, playerId, lobby, type);
    });

    void SetType(Transaction transaction, string playerId, Lobby lobby, LobbyType type)
    {
        lobby = lobby with { Type = type };
        Set(transaction, playerId, lobby, new LobbyTypeChanged([], type));
        // IsClosed is asked of the copy with the new type, so this must follow the assignment
        // above.
        foreach (string member in lobby.Members)
            players.CloseLobby(transaction, member, lobby.IsClosed);
    }

    public Task SetJoinable(string playerId, bool joinable) => store.Change(transaction =>
    {
        Lobby lobby = Owned(playerId);
        // Opening the lobby drops its room, while closing it keeps whatever room is set.
        // PublishRoom relies on this order: close, publish, and open again when the game is over
        // or called off.
        Set(transaction, playerId, lobby with { Joinable = joinable, Room = joinable ? null : lobby.Room }, new LobbyJoinableChanged([], joinable));
    });

    /// <summary>Never fewer than there are.</summary>
    public Task SetMaxMembers(string playerId, int maxMembers) => store.Change(transaction =>
    {
        Lobby lobby = Owned(playerId);
        // With 4 members, 3 is refused, and 4 to 255 are accepted.
        Demand.That(maxMembers >= lobby.Members.Length && maxMembers <= MostMembers, Refusal.Invalid);
        Set(transaction, playerId, lobby with { MaxMembers = maxMembers }, new LobbyMaxMembersChanged([], maxMembers));
    });

    public Task SetOwner(string playerId, string owner) => store.Change(transaction =>
    {
        Lobby lobby = Owned(playerId);
        // Keeps the rule that an owner is a member, on which Leave builds when it looks for a
        // successor.
        Demand.That(lobby.Members.Contains(owner), Refusal.Unknown);
        Set(transaction, playerId, lobby with { OwnerId = owner }, new LobbyOwnerChanged([], owner));
    });

    /// <summary>The owner writes everything, a member their own badge. An empty value removes its key.</summary>
    public Task SetData(string playerId, IReadOnlyDictionary<string, string> changes) => store.Change(transaction => SetData(transaction, playerId, changes));

    /// <summary>Levels belong to a mode and go with it. The same mode again changes nothing.</summary>
    public Task SetGameMode(string playerId, string mode) => store.Change(transaction =>
    {
        // Owned comes first, so others are refused even if the mode is the same. The empty value
        // removes the levels in the same change, so members get one notice for both.
        if (Owned(playerId).Data.GetValueOrDefault(LobbyKeys.GameMode) != mode)
            SetData(transaction, playerId, new Dictionary<string, string> { [LobbyKeys.GameMode] = mode, [LobbyKeys.Levels] = "" });
    });

    void SetData(Transaction transaction, string playerId, IReadOnlyDictionary<string, string> changes)
    {
        Lobby lobby = Current(playerId);
        Demand.That(changes.Count <= MostEntries, Refusal.Invalid);
        // For a member who isn't the owner, one foreign key refuses the whole call, their own
        // badge included.
        Demand.That(playerId == lobby.OwnerId || changes.Keys.All(key => key == Vorn.Lobby.BadgeKey(playerId)), Refusal.NotLobbyOwner);
        var data = lobby.Data.ToBuilder();
        foreach (var (key, value) in changes)
        {
            Demand.Text(key, MostLettersOfKey);
            Demand.Text(value, MostLettersOfValue, least: 0);
            if (value.Length == 0)
                data.Remove(key);
            else
                data[key] = value;
        }

        // Measured on the result, not on the changes: a lobby with 400 entries may swap one key
        // for another in one call. Eight values of 4,000 letters use up the 32,000 before their
        // keys are counted.
        Demand.That(data.Count <= MostEntries && data.Sum(entry => entry.Key.Length + entry.Value.Length) <= MostLettersOfData, Refusal.Invalid);
        // Without changes nothing is spent or announced. The notice carries the changes as they
        // came, so an empty value tells the members that the key is gone.
        if (changes.Count > 0)
            Set(transaction, playerId, lobby with { Data = data.ToImmutable() }, new LobbyDataChanged([], changes));
    }

    /// <summary>Where the members play: they follow the owner there. An owner who opened the lobby meanwhile has called it off.</summary>
    public Task PublishRoom(string playerId, RelayRoom room) => store.Change(transaction =>
    {
        // A joinable lobby means that the owner reopened it before the room was ready, so the late
        // room is refused. SetRoom skips this check.
        Demand.That(!Owned(playerId).Joinable, Refusal.Invalid);
        SetRoom(transaction, playerId, room);
    });

    public Task SetRoom(string playerId, RelayRoom room) => store.Change(transaction => SetRoom(transaction, playerId, room));

    void SetRoom(Transaction transaction, string playerId, RelayRoom room)
    {
        Demand.Text(room.Region, MostLettersOfRoom, least: 0);
        Demand.Text(room.Name, MostLettersOfRoom, least: 0);
        Demand.Text(room.GameVersion, MostLettersOfRoom, least: 0);
        Set(transaction, playerId, Owned(playerId) with { Room = room }, new LobbyRoomChanged([], room));
    }

    public Task SetGameServer(string playerId, string serverId) => store.Change(transaction =>
    {
        GameServerData server = GetGameServer(serverId);
        // The lobby keeps the server's whole settings record, not just its id. An unknown id is
        // refused before ownership is looked at.
        Set(transaction, playerId, Owned(playerId) with { GameServer = server }, new LobbyGameServerChanged([], server));
    });

    public Task Say(string playerId, string text) => store.Change(transaction =>
    {
        // Checked before the rate is spent, so a refused text costs no message.
        Demand.Text(text, MostLettersOfChat);
        rates.Spend(playerId, Deed.Message);
        // Any member may speak, and the speaker gets the message like the others.
        transaction.Announce(new LobbyChatted(Current(playerId).Members, playerId, text));
    });

    /// <exception cref="RefusedException">There is no such server.</exception>
    public GameServerData GetGameServer(string serverId) => Demand.Found(settings.GameServers.FirstOrDefault(server => server.Id == serverId));

    /// <summary>Who is in a lobby that has chosen the server, as far as the player may see those lobbies.</summary>
    public IReadOnlyList<PlayerRecord> PlayersAt(string playerId, string serverId)
    {
        GameServerData server = GetGameServer(serverId);
        // Ordering by id before the cut makes the same 255 players come back while nothing
        // changes. The cut also precedes players.Read, which limits the reads.
        return store.Read(data => lobbies.Values
            .Where(lobby => lobby.GameServer?.Id == server.Id && IsVisible(data, lobby, playerId))
            .SelectMany(lobby => lobby.Members)
            .Order(StringComparer.Ordinal)
            .Take(MostMembers)
            .Select(member => players.Read(data, member))
            .ToList());
    }

    void Set(Transaction transaction, string playerId, Lobby lobby, Notice news)
    {
        // Spent first: a player over the rate is refused before anything is stored or told.
        rates.Spend(playerId, Deed.LobbyChange);
        Keep(transaction, lobby);
        // Recipients are the members after the change. The copy made by "with" keeps the notice's
        // own type, although the parameter is a plain Notice.
        transaction.Announce(news with { To = lobby.Members });
    }
}
