namespace Quorvane.Zandrove.Player;

/// <summary>What moves a player's animator on this client.</summary>
public enum BodyAnimDriveMode
{
    /// <summary>His own movement, aim and weapons: this client owns him.</summary>
    Driven = 0,

    /// <summary>What his owner's animator did.</summary>
    Synchronized = 1,

    NotStated = 2,
}
