namespace Quorvane.Relay;

/// <summary>A member of the room, or this client's own player while it is in none.</summary>
public sealed class RelayPlayer
{
    /// <summary>Key of the nick name in <see cref="AllProperties"/> and in change notices.</summary>
    public const byte NickNameKey = 255;

    /// <summary>Key for the user id where a player's table travels by itself.</summary>
    public const byte UserIdKey = 253;

    /// <summary>How often they were a round's best player: the one entry that the master client may write for them.</summary>
    public const string MvpCountKey = "mvpCount";

    readonly RelayClient client;

    internal RelayPlayer(RelayClient client, int actorNumber, bool isLocal)
    {
        this.client = client;
        ActorNumber = actorNumber;
        IsLocal = isLocal;
    }

    /// <summary>From 1 on in the order of joining, kept through a rejoin; -1 outside a room.</summary>
    public int ActorNumber { get; internal set; }

    public bool IsLocal { get; }

    public string NickName => Shared.Reserved.GetValueOrDefault(NickNameKey) as string ?? "";

    /// <summary>Empty when the room does not publish user ids.</summary>
    public string UserId { get; internal set; } = "";

    /// <summary>The connection is gone and the place is held.</summary>
    public bool IsInactive { get; internal set; }

    public bool IsMasterClient => client.Room?.MasterClientId == ActorNumber;

    /// <summary>
    /// This client's copy. Entries that exist on this client only are written here directly, under keys that are
    /// <see cref="PropertyTable.IsLocal">local</see>; updates merge by key and never replace the table.
    /// </summary>
    public PropertyTable CustomProperties => Shared.Entries;

    /// <summary>A new table of all custom properties and the nick name.</summary>
    public PropertyTable AllProperties => new(CustomProperties) { [NickNameKey] = NickName };

    internal SharedTable Shared { get; } = new();

    /// <summary>
    /// Writes entries for everybody. This client sees them, and its callback has run, when the method returns. Only the player
    /// may write, and the master client their <see cref="MvpCountKey"/>.
    /// </summary>
    /// <returns>False when nothing was written: the connection is lost, or this client may not write.</returns>
    public bool SetCustomProperties(PropertyTable changes) => client.SetPlayerProperties(this, changes);

    public override string ToString() => $"{NickName} (#{ActorNumber}{(IsInactive ? ", inactive" : "")})";
}
