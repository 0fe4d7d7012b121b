namespace Quorvane.Relay;

/// <summary>The room that this client is in, or was in when its connection broke.</summary>
public sealed class RelayRoom
{
    readonly RelayClient client;
    readonly List<RelayPlayer> players = [];

    internal RelayRoom(RelayClient client, string name)
    {
        this.client = client;
        Name = name;
    }

    public string Name { get; }

    /// <summary>The relay's proof that this client is in the room, for those who have the key of its tickets. Empty from a relay without one.</summary>
    public string Word { get; internal set; } = "";

    /// <summary>Members in the order of their actor numbers, those whose place is held included.</summary>
    public IReadOnlyList<RelayPlayer> Players => players;

    /// <summary>Actor number of the one member who writes the room's properties, creates its objects and removes players.</summary>
    public int MasterClientId { get; internal set; }

    public bool IsOpen { get; internal set; }

    public bool IsVisible { get; internal set; }

    public bool IsPrivate { get; internal set; }

    /// <summary>0 for no limit of its own.</summary>
    public byte MaxPlayers { get; internal set; }

    public int PlayerTimeToLiveMilliseconds { get; internal set; }

    /// <summary>User ids for whom a place is kept, also after they have come.</summary>
    public IReadOnlyList<string> ExpectedUsers { get; internal set; } = [];

    /// <summary>This client's copy.</summary>
    public PropertyTable CustomProperties => Shared.Entries;

    internal SharedTable Shared { get; } = new();

    public RelayPlayer? GetPlayer(int actorNumber)
    {
        foreach (var player in players)
        {
            if (player.ActorNumber == actorNumber)
                return player;
        }

        return null;
    }

    /// <summary>
    /// What the room had under a key at this place in its order: the same on every client. Own writes show in <see cref="CustomProperties"/>
    /// before.
    /// </summary>
    public object? GetOrdered(object key) => Shared.GetConfirmed(key);

    /// <summary>Makes a player from a stored table. The result is no member of the room: the player may have left long ago.</summary>
    public RelayPlayer Recall(int actorNumber, PropertyTable table)
    {
        var player = new RelayPlayer(client, actorNumber, actorNumber == client.LocalPlayer.ActorNumber);
        foreach (var (key, value) in table)
            player.Shared.Set(key, value);
        player.UserId = player.Shared.Reserved.GetValueOrDefault(RelayPlayer.UserIdKey) as string ?? "";
        return player;
    }

    /// <summary>Writes entries for everybody; they show here at once. Master client only.</summary>
    /// <returns>False when nothing was written: the connection is lost, or this client is not the master.</returns>
    public bool SetCustomProperties(PropertyTable changes) => client.SetRoomProperties(changes);

    /// <summary>Shows the room to random joins or hides it. Master client only. It holds when the relay has answered.</summary>
    public bool SetVisible(bool visible) => client.SetRoomOption(ClientMessage.SetRoomVisible, visible);

    /// <summary>Lets new players in or keeps them out. Master client only. It holds when the relay has answered.</summary>
    public bool SetOpen(bool open) => client.SetRoomOption(ClientMessage.SetRoomOpen, open);

    /// <summary>
    /// Gives up the places of <see cref="ExpectedUsers"/> who have not come. Master client only. Nothing happens when the list is another
    /// one meanwhile: somebody new may be on the way.
    /// </summary>
    public bool ClearExpectedUsers() => client.ClearExpectedUsers(ExpectedUsers);

    internal void Add(RelayPlayer player)
    {
        int index = players.Count;
        while (index > 0 && players[index - 1].ActorNumber > player.ActorNumber)
            index--;
        players.Insert(index, player);
    }

    internal void Remove(RelayPlayer player) => players.Remove(player);

    internal void KeepOnly(HashSet<int> actorNumbers) => players.RemoveAll(p => !actorNumbers.Contains(p.ActorNumber));
}
