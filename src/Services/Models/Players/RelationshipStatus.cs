namespace Quorvane.Vorn.Friends;

/// <summary>What the other player is to the signed-in one. Names and numbers are those of the message enumeration.</summary>
public enum RelationshipStatus
{
    None = 0,

    /// <summary>The signed-in player blocked them.</summary>
    Blocked = 1,

    /// <summary>They have an open friend request of the signed-in player.</summary>
    RequestRecipient = 2,

    Friend = 3,

    /// <summary>They sent a friend request that is still open.</summary>
    RequestInitiator = 4,

    /// <summary>The signed-in player ignored their request.</summary>
    Ignored = 5,
}
