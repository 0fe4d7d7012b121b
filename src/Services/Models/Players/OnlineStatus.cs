namespace Quorvane.Vorn.Player;

/// <summary>What a player shows to friends. Names and numbers are those of the message enumeration.</summary>
public enum OnlineStatus
{
    StateOffline = 0,
    StateOnline = 1,
    StateBusy = 2,
    StateAway = 3,
    StateSnooze = 4,
    StateLookingToTrade = 5,
    StateLookingToPlay = 6,
}
