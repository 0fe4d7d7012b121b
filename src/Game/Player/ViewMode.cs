namespace Quorvane.Zandrove.Player;

/// <summary>How a player is shown on this client.</summary>
public enum ViewMode
{
    None = 0,

    /// <summary>Through the player's own eyes: the arms are bound.</summary>
    FPS = 1,

    /// <summary>From outside: the whole character is bound.</summary>
    TPS = 2,
}
