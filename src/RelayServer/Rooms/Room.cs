using Quorvane.Relay;

namespace Quorvane.RelayServer;

/// <summary>
/// A room. It numbers everything that happens in it, and every member hears of it in that order. What it keeps is what a late joiner needs.
/// </summary>
sealed partial class Room
{
    readonly RoomServer server;
    readonly RoomSetup setup;
    readonly List<Member> members = [];
    readonly StoredTable properties = new();
    readonly HashSet<string> expectedUsers = [];
    readonly HashSet<string> removedUsers = [];
    readonly WireWriter body = new();
    readonly WireWriter message = new();

    bool isOpen;
    bool isVisible;
    int lastActorNumber;
    int masterActorNumber;
    uint sequence;

    public Room(RoomServer server, RoomKey key, int number, RoomSetup setup)
    {
        this.server = server;
        this.setup = setup;
        Key = key;
        Number = number;
        isOpen = setup.IsOpen;
        isVisible = setup.IsVisible;
        properties.TryApply(setup.Properties, message);
    }

    public RoomKey Key { get; }

    /// <summary>Rooms are numbered in the order of their creation.</summary>
    public int Number { get; }

    public byte MaxPlayers => setup.MaxPlayers;

    /// <summary>Server time at which somebody last came.</summary>
    public double LastJoin { get; private set; }

    public int MemberCount => members.Count;

    public bool IsEmpty => members.Count == 0;

    /// <summary>Places that are taken or kept for somebody.</summary>
    public int Places => CountPlaces([]);

    /// <summary>Random joins of this lobby may take the room. A room in which only held places are left is none to join.</summary>
    public bool IsFoundIn(TypedLobby lobby) => isVisible && isOpen && !setup.IsPrivate && setup.Lobby == lobby && members.Exists(m => m.IsActive);

    /// <summary>The value under a key that searches may ask for.</summary>
    public object? Searchable(object key) =>
        key is string name && setup.SearchableKeys.Contains(name) ? properties.Entries.GetValueOrDefault(name) : null;

    public bool IsRemoved(string userId) => removedUsers.Contains(userId);

    public Member? FindPlace(string userId) => members.Find(m => m.UserId == userId);

    /// <summary>Why a user cannot enter together with those whom they expect; <see cref="RoomErrorCode.Ok"/> when they can.</summary>
    public RoomErrorCode WhyNot(string userId, string[] alsoExpected)
    {
        if (IsRemoved(userId))
            return RoomErrorCode.JoinFailedFoundExcludedUserId;
        if (FindPlace(userId) is { } place)
            return place.IsActive ? RoomErrorCode.JoinFailedFoundActiveJoiner : RoomErrorCode.JoinFailedFoundInactiveJoiner;
        if (!isOpen)
            return RoomErrorCode.GameClosed;
        if (setup.IsPrivate && !expectedUsers.Contains(userId))
            return RoomErrorCode.UserBlocked;
        if (!HasPlacesFor([userId]))
            return RoomErrorCode.GameFull;
        return MayExpect(userId, alsoExpected) ? RoomErrorCode.Ok : RoomErrorCode.SlotError;
    }

    /// <summary>There are places for a user and all whom that user expects.</summary>
    public bool MayExpect(string userId, string[] alsoExpected) =>
        expectedUsers.Count + alsoExpected.Length <= Limits.ExpectedUsers && HasPlacesFor([userId, .. alsoExpected]);

    public bool HasPlacesFor(string[] userIds) => setup.MaxPlayers == 0 || CountPlaces(userIds) <= setup.MaxPlayers;

    int CountPlaces(string[] alsoExpected)
    {
        var users = new HashSet<string>(expectedUsers);
        users.UnionWith(alsoExpected);
        foreach (var member in members)
            users.Add(member.UserId);
        return users.Count;
    }

    /// <summary>Begins the content of a room message. <see cref="Announce"/> numbers it and sends it to everybody.</summary>
    WireWriter Body()
    {
        body.Clear();
        return body;
    }

    void Announce(ServerMessage kind)
    {
        sequence++;
        message.Clear();
        message.Byte((byte)kind).UInt(sequence).Raw(body.Written);
        foreach (var member in members)
        {
            if (member.Session != null)
                server.Post(member.Session, message.Written);
        }
    }

    /// <summary>Tells a newcomer of something that happened before.</summary>
    void Replay(Session session, ServerMessage kind, ReadOnlySpan<byte> earlier)
    {
        message.Clear();
        server.Post(session, message.Byte((byte)kind).UInt(0).Raw(earlier).Written);
    }
}
