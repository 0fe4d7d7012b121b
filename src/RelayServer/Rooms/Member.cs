using System.Collections;

namespace Quorvane.RelayServer;

/// <summary>A place in a room, and whoever has it.</summary>
sealed class Member(int actorNumber, string userId, byte[] placeKey, KeptShare kept)
{
    public int ActorNumber { get; } = actorNumber;

    public string UserId { get; } = userId;

    /// <summary>Given to the client on entering. Only who shows it gets the place back.</summary>
    public byte[] PlaceKey { get; } = placeKey;

    public StoredTable Properties { get; } = new();

    /// <summary>The template of the one object that stands for the member, or null.</summary>
    public string? Character { get; set; }

    /// <summary>Interest groups whose streams the member wants besides 0.</summary>
    public BitArray Groups { get; } = new(256);

    /// <summary>None while the place is held.</summary>
    public Session? Session { get; set; }

    public bool IsActive => Session != null;

    /// <summary>What the room keeps for late joiners on the user's account.</summary>
    public KeptShare Kept { get; } = kept;

    /// <summary>Server time at which the held place is given up.</summary>
    public double HeldUntil { get; set; }
}
