/*
 * Keys by which PlayerActions.Get finds the action with the same Type.
 */
namespace Quorvane.Zandrove.Match;

public enum PlayerActionType
{
    Mute = 0,
    Unmute = 1,
    AddFriend = 2,
    SendMessage = 3,
}
