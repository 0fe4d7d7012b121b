/*
 * Mutes a player in the room's ChatManager, and is offered only while that exists and doesn't
 * count them as muted already.
 */
using Quorvane.Relay;

namespace Quorvane.Zandrove.Match;

public sealed class PlayerMuteAction : IPlayerAction
{
    public PlayerActionType Type => PlayerActionType.Mute;

    public string Title => LocalizedTerms.PlayerActions.Mute;

    public bool IsAvailable(RelayPlayer player) => ChatManager.Exists && !ChatManager.Instance.IsMuted(player);

    public Task ExecuteAsync(RelayPlayer player)
    {
        ChatManager.Instance.Mute(player);
        return Task.CompletedTask;
    }
}
