namespace Quorvane.Zandrove.Player;

/// <summary>What moves a player's animator on this client.</summary>
public enum BodyAnimDriveMode
{
    /// <summary>The player's own movement, aim and weapons: this client owns them.</summary>
    Driven = 0,

    /// <summary>What the animator on the owner's client did.</summary>
    Synchronized = 1,

    NotStated = 2,
}
