using Quorvane.Engine;
using Quorvane.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>All that one can do with another player. A new action is one class and its line here.</summary>
public static class PlayerActions
{
    static readonly IPlayerAction[] Actions = [new PlayerMuteAction(), new PlayerUnmuteAction(), new PlayerAddFriendAction(), new PlayerSendMessageAction()];

    /// <summary>In the order of a menu.</summary>
    public static IReadOnlyList<IPlayerAction> All => Actions;

    public static IPlayerAction Get(PlayerActionType type) => Array.Find(Actions, action => action.Type == type)
        ?? throw new ArgumentOutOfRangeException(nameof(type), type, "Nothing can do this. Add the action to the list here.");

    /// <summary>Doesn't wait for the end.</summary>
    public static void Execute(PlayerActionType type, RelayPlayer player) => Get(type).ExecuteAsync(player).Forget();
}
