/*
 * Opens a conversation in the MessagesController with a player of the room, friend or not. It is
 * offered only while the services are connected and the player is a real one with a user id.
 */
using Quorvane.Relay;
using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Match;

/// <summary>Opens the conversation with a player. The room knows enough of them.</summary>
public sealed class PlayerSendMessageAction : IPlayerAction
{
    public PlayerActionType Type => PlayerActionType.SendMessage;

    public string Title => LocalizedTerms.FriendActions.SendMessage;

    public bool IsAvailable(RelayPlayer player) =>
        FoxieVorn.Instance is { IsConnected: true } && !player.IsSimulated() && player.UserId.Length > 0;

    public Task ExecuteAsync(RelayPlayer player)
    {
        // Whoever isn't found among the friends gets a Friend built here from their user id and
        // nickname.
        Friend partner = FoxieVorn.Instance!.FindFriend(player.UserId) ?? new Friend(new VornPlayer(player.UserId, player.UserId, player.NickName, "", null));
        MessagesController.Require().OpenConversation(partner);
        return Task.CompletedTask;
    }
}
