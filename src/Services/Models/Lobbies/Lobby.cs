using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;

namespace Quorvane.Vorn;

/// <summary>
/// A party that gathers before a match. Arrays and data are replaced, never changed in place: what a reader
/// got earlier stays as it was.
/// </summary>
public sealed class Lobby
{
    public enum LobbyType
    {
        Private = 0,
        FriendsOnly = 1,
        Public = 2,
        Invisible = 3,
    }

    /// <exception cref="InvalidOperationException">The owner is not among the members.</exception>
    public Lobby(
        string id,
        string ownerId,
        string name,
        LobbyType type,
        bool joinable,
        int maxMembers,
        IReadOnlyDictionary<string, string> data,
        IEnumerable<Friend> members,
        IEnumerable<Friend> invited,
        GameServerInfo? gameServer,
        VornRelayGame? relayGame)
    {
        ArgumentNullException.ThrowIfNull(data);
        ArgumentNullException.ThrowIfNull(members);
        ArgumentNullException.ThrowIfNull(invited);
        Id = id;
        Name = name;
        Type = type;
        Joinable = joinable;
        MaxMembers = maxMembers;
        Data = data;
        Members = [.. members];
        Invited = [.. invited];
        GameServer = gameServer;
        RelayGame = relayGame;
        Owner = GetMember(ownerId);
    }

    public string Id { get; }
    public Friend Owner { get; private set; }
    public string OwnerId => Owner.Id;
    public string Name { get; internal set; }
    public LobbyType Type { get; internal set; }
    public bool Joinable { get; internal set; }
    public int MaxMembers { get; internal set; }
    public IReadOnlyDictionary<string, string> Data { get; internal set; }
    public Friend[] Members { get; private set; }
    public Friend[] Invited { get; private set; }
    public GameServerInfo? GameServer { get; internal set; }
    public VornRelayGame? RelayGame { get; internal set; }

    /// <summary>Where <see cref="Data"/> holds a member's badge. It is the one entry that members write who don't own the lobby.</summary>
    public static string BadgeKey(string playerId) => $"badge_{playerId}";

    public bool IsMember(VornPlayer player) => Holds(Members, player);

    public bool IsInvited(VornPlayer player) => Holds(Invited, player);

    /// <exception cref="InvalidOperationException">Nobody here has that id.</exception>
    public Friend GetMember(string id) => Find(Members, id, "member");

    /// <exception cref="InvalidOperationException">Nobody with that id is invited.</exception>
    public Friend GetInvited(string id) => Find(Invited, id, "invited player");

    internal void AddMember(Friend player)
    {
        if (!IsMember(player))
            Members = [.. Members, player];
    }

    internal void AddInvited(Friend player)
    {
        if (!IsInvited(player))
            Invited = [.. Invited, player];
    }

    internal void RemoveMember(VornPlayer player)
    {
        if (IsMember(player))
            Members = Without(Members, player);
    }

    internal void RemoveInvited(VornPlayer player)
    {
        if (IsInvited(player))
            Invited = Without(Invited, player);
    }

    internal void SetOwner(string id) => Owner = GetMember(id);

    static bool Holds(Friend[] players, VornPlayer player) => Array.Exists(players, other => other.Id == player.Id);

    static Friend[] Without(Friend[] players, VornPlayer player) =>
        Array.FindAll(players, other => other.Id != player.Id);

    Friend Find(Friend[] players, string id, string role) =>
        Array.Find(players, player => player.Id == id)
        ?? throw new InvalidOperationException($"Lobby {Id} has no {role} with the id '{id}'.");
}
