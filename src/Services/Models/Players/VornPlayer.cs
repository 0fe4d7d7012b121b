namespace Quorvane.Vorn.Player;

/// <summary>A player as friends, lobbies, chats and trades show them. Two are equal when kind and id are.</summary>
public class VornPlayer
{
    public VornPlayer()
    {
    }

    public VornPlayer(string id, string uid, string name, string avatarId, byte[]? avatar)
    {
        Id = id;
        Uid = uid;
        Name = name;
        AvatarId = avatarId;
        Avatar = avatar;
    }

    public string Id { get; internal set; } = "";

    /// <summary>The id that players tell each other.</summary>
    public string Uid { get; internal set; } = "";

    public string Name { get; set; } = "";

    /// <summary>Names the picture; empty when the player has none.</summary>
    public string AvatarId { get; internal set; } = "";

    /// <summary>The picture's bytes, once they are loaded.</summary>
    public byte[]? Avatar { get; set; }

    public int ExtraInt { get; internal set; }
    public PlayerStatus? Status { get; set; }

    /// <summary>Offline as long as nothing is known.</summary>
    public OnlineStatus OnlineStatus => Status?.OnlineStatus ?? OnlineStatus.StateOffline;

    public PlayInGame? PlayInGame => Status?.PlayInGame;

    public override bool Equals(object? obj) =>
        ReferenceEquals(this, obj) || (obj is VornPlayer other && other.GetType() == GetType() && other.Id == Id);

    public override int GetHashCode() => Id.GetHashCode(StringComparison.Ordinal);

    public override string ToString() => $"{Name} ({Id})";
}
