namespace Quorvane.Relay;

/// <summary>What a room starts with.</summary>
public sealed record RoomOptions
{
    public bool IsOpen { get; init; } = true;

    /// <summary>Random joins find it.</summary>
    public bool IsVisible { get; init; } = true;

    /// <summary>Only expected users may enter.</summary>
    public bool IsPrivate { get; init; }

    /// <summary>0 for no limit of its own.</summary>
    public byte MaxPlayers { get; init; }

    /// <summary>How long a place is held for a player whose connection ended.</summary>
    public int PlayerTimeToLiveMilliseconds { get; init; } = 25_000;

    /// <summary>Every member sees the others' user ids.</summary>
    public bool PublishUserId { get; init; }

    public PropertyTable CustomRoomProperties { get; init; } = [];

    /// <summary>Keys of the properties that a random join can ask for.</summary>
    public string[] CustomRoomPropertiesForLobby { get; init; } = [];
}
