/*
 * Pairs a player's online state with their place in the game, which is null when none is given.
 * Only this assembly can change either after construction.
 */
namespace Quorvane.Vorn.Player;

/// <summary>A player's presence.</summary>
public sealed class PlayerStatus
{
    /// <summary>
    /// Leaves the state at 0, which is StateOffline.
    /// </summary>
    public PlayerStatus()
    {
    }

    public PlayerStatus(OnlineStatus onlineStatus) => OnlineStatus = onlineStatus;

    public PlayerStatus(PlayInGame? playInGame, OnlineStatus onlineStatus)
    {
        PlayInGame = playInGame;
        OnlineStatus = onlineStatus;
    }

    public PlayInGame? PlayInGame { get; internal set; }
    public OnlineStatus OnlineStatus { get; internal set; }
}
