using Quorvane.Relay;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Match;

/// <summary>Asks for a friendship. Not offered for players whom the services don't know, such as bots.</summary>
public sealed class PlayerAddFriendAction : IPlayerAction
{
    public PlayerActionType Type => PlayerActionType.AddFriend;

    public string Title => LocalizedTerms.FriendActions.Add;

    public bool IsAvailable(RelayPlayer player) =>
        FoxieVorn.Instance is { IsConnected: true } services && !player.IsSimulated() && player.UserId.Length > 0 && !services.IsFriend(player.UserId);

    public Task ExecuteAsync(RelayPlayer player) => UiTaskRunner.RunWithProgress(FoxieVorn.Instance!.AddFriend(player.UserId));
}
