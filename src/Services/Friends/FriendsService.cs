using System.Collections.Concurrent;

namespace Quorvane.Vorn.Friends;

/// <summary>
/// The signed-in player's friends and the open requests to them. A <see cref="Friend"/> in the table is changed in place,
/// so whoever holds one sees new names and presence.
/// </summary>
public sealed class FriendsService : VornServiceBase
{
    readonly VornClient client;
    readonly FriendsRemoteService remote;
    readonly FriendsEventListener listener;
    readonly Lock requests = new();
    HashSet<string> incomingRequests = [];
    volatile ConcurrentDictionary<string, Friend> friends = new();

    public FriendsService(VornClient client, FriendsRemoteService remote)
    {
        this.client = client;
        this.remote = remote;
        Mapper = new FriendMapper(client.Log);
        listener = new FriendsEventListener(this, client.Avatars);
        FriendNameChanged = new(client.Log);
        FriendStatusChanged = new(client.Log);
        FriendAvatarChanged = new(client.Log);
        FriendChanged = new(client.Log);
        FriendAdded = new(client.Log);
        FriendRemoved = new(client.Log);
        FriendRequestReceived = new(client.Log);
        FriendRequestRevoked = new(client.Log);
        IncomingRequestCountChanged = new(client.Log);
    }

    public VornCallback<FriendNameChange> FriendNameChanged { get; }
    public VornCallback<FriendStatusChange> FriendStatusChanged { get; }
    public VornCallback<FriendAvatarChange> FriendAvatarChanged { get; }

    /// <summary>Follows each of the three above.</summary>
    public VornCallback<Friend> FriendChanged { get; }

    public VornCallback<Friend> FriendAdded { get; }
    public VornCallback<Friend> FriendRemoved { get; }
    public VornCallback<Friend> FriendRequestReceived { get; }

    /// <summary>Carries the id of the player who took the request back.</summary>
    public VornCallback<string> FriendRequestRevoked { get; }

    public VornCallback<FriendRequestCount> IncomingRequestCountChanged { get; }

    public int IncomingRequestCount
    {
        get
        {
            lock (requests)
                return incomingRequests.Count;
        }
    }

    internal FriendMapper Mapper { get; }

    public override async Task Load()
    {
        string[] requesters = await remote.GetPlayerFriendsIds([Protobuf.RelationshipStatus.RequestInitiator]);
        lock (requests)
            incomingRequests = [.. requesters];

        Protobuf.PlayerFriend[] records =
            await remote.GetPlayerFriends([Protobuf.RelationshipStatus.Friend], page: 0, pageSize: int.MaxValue);
        var loaded = new ConcurrentDictionary<string, Friend>();
        foreach (Friend friend in Mapper.ToModelList(records))
            loaded.TryAdd(friend.Id, friend);
        friends = loaded;
        await client.Avatars.LoadAndStoreAvatars(loaded.Values);
    }

    public override void RegisterListeners() => client.RegisterListener(listener);

    public override void UnregisterListeners() => client.UnregisterListener(listener);

    public Friend? GetFriend(string playerId) => friends.GetValueOrDefault(playerId);

    public Friend[] GetFriends() => [.. friends.Values];

    /// <summary>One page of the players with any of the relations, counted from 0.</summary>
    public Task<Friend[]> GetPlayerFriends(RelationshipStatus[] statuses, int page, int pageSize)
    {
        Protobuf.RelationshipStatus[] wanted = ToMessages(statuses);
        return Task.Run(async () => await WithAvatars(await remote.GetPlayerFriends(wanted, page, pageSize)));
    }

    public Task<long> GetPlayerFriendsCount(RelationshipStatus[] statuses)
    {
        Protobuf.RelationshipStatus[] wanted = ToMessages(statuses);
        return Task.Run(() => remote.GetPlayerFriendsCount(wanted));
    }

    public Task<Friend[]> SearchPlayers(string text, int page, int pageSize)
    {
        ArgumentNullException.ThrowIfNull(text);
        return Task.Run(async () => await WithAvatars(await remote.SearchPlayers(text, page, pageSize)));
    }

    public Task<long> GetPlayersCount(string text)
    {
        ArgumentNullException.ThrowIfNull(text);
        return Task.Run(() => remote.GetPlayersCount(text));
    }

    public Task<Friend> GetPlayerFriendById(string playerId) =>
        Task.Run(async () => Mapper.ToModel(await remote.GetPlayerFriendById(playerId)));

    public Task SendFriendRequest(string playerId) => Task.Run(() => remote.SendFriendRequest(playerId));

    public Task SendFriendRequest(Friend friend) => Change(friend, remote.SendFriendRequest);

    public Task RevokeFriendRequest(Friend friend) => Change(friend, remote.RevokeFriendRequest);

    public Task AcceptFriendRequest(Friend friend) => Change(friend, remote.AcceptFriendRequest, () =>
    {
        if (friends.TryAdd(friend.Id, friend))
            FriendAdded.Invoke(friend);
        RemoveRequest(friend.Id);
    });

    public Task IgnoreFriendRequest(Friend friend) =>
        Change(friend, remote.IgnoreFriendRequest, () => RemoveRequest(friend.Id));

    public Task BlockFriend(Friend friend) => Change(friend, remote.BlockFriend, () =>
    {
        TakeOut(friend);
        RemoveRequest(friend.Id);
    });

    public Task UnblockFriend(Friend friend) => Change(friend, remote.UnblockFriend);

    public Task RemoveFriend(Friend friend) => Change(friend, remote.RemoveFriend, () => TakeOut(friend));

    /// <summary>The server announced a friend, which ends their request. One who is here already stays the same object.</summary>
    internal void Add(Friend friend)
    {
        friends.TryAdd(friend.Id, friend);
        FriendAdded.Invoke(friend);
        RemoveRequest(friend.Id);
    }

    internal void Remove(string playerId)
    {
        if (friends.TryRemove(playerId, out Friend? removed))
            FriendRemoved.Invoke(removed);
    }

    internal void AddRequest(string playerId) => ChangeRequests(requesters => requesters.Add(playerId));

    internal void RemoveRequest(string playerId) => ChangeRequests(requesters => requesters.Remove(playerId));

    void ChangeRequests(Func<HashSet<string>, bool> change)
    {
        int count;
        lock (requests)
        {
            if (!change(incomingRequests))
                return;
            count = incomingRequests.Count;
        }

        IncomingRequestCountChanged.Invoke(new FriendRequestCount(count));
    }

    void TakeOut(Friend friend)
    {
        if (friends.TryRemove(friend.Id, out _))
            FriendRemoved.Invoke(friend);
    }

    /// <summary>Asks the server for a new relation and shows what it answers.</summary>
    static Task Change(
        Friend friend,
        Func<string, CancellationToken, Task<Protobuf.RelationshipStatus>> call,
        Action? thenLocally = null)
    {
        ArgumentNullException.ThrowIfNull(friend);
        return Task.Run(async () =>
        {
            friend.RelationshipStatus = FriendMapper.RelationOf(await call(friend.Id, CancellationToken.None));
            thenLocally?.Invoke();
        });
    }

    async Task<Friend[]> WithAvatars(Protobuf.PlayerFriend[] records)
    {
        Friend[] players = Mapper.ToModelArray(records);
        await client.Avatars.LoadAvatars(players);
        return players;
    }

    static Protobuf.RelationshipStatus[] ToMessages(RelationshipStatus[] statuses)
    {
        ArgumentNullException.ThrowIfNull(statuses);
        return EnumConverter<Protobuf.RelationshipStatus, RelationshipStatus>.ToMessageArray(statuses);
    }
}
