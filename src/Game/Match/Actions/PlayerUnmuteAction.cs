/*
 * Lifts a player's mute in the room's ChatManager, and is offered only while that exists and
 * counts them as muted.
 */
using Quorvane.Relay;

namespace Quorvane.Zandrove.Match;

public sealed class PlayerUnmuteAction : IPlayerAction
{
    public PlayerActionType Type => PlayerActionType.Unmute;

    public string Title => LocalizedTerms.PlayerActions.Unmute;

    public bool IsAvailable(RelayPlayer player) => ChatManager.Exists && ChatManager.Instance.IsMuted(player);

    public Task ExecuteAsync(RelayPlayer player)
    {
        ChatManager.Instance.Unmute(player);
        return Task.CompletedTask;
    }
}
