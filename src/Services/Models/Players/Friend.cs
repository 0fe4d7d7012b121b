using Quorvane.Vorn.Player;

namespace Quorvane.Vorn.Friends;

/// <summary>Another player, with what they are to the signed-in one; not necessarily a friend.</summary>
public sealed class Friend : VornPlayer
{
    public Friend()
    {
    }

    /// <summary>Copies everything but the picture.</summary>
    public Friend(VornPlayer player)
    {
        Id = player.Id;
        AvatarId = player.AvatarId;
        Name = player.Name;
        Status = player.Status;
        ExtraInt = player.ExtraInt;
        Uid = player.Uid;
    }

    public RelationshipStatus RelationshipStatus { get; set; }
}
