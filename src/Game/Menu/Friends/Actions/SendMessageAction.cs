/*
 * Opens the conversation with a player, anyone but oneself.
 */
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Friends;

public sealed class SendMessageAction : FriendActionHandler
{
    public FriendAction Id => FriendAction.SendMessage;

    public string Label => LocalizedTerms.FriendActions.SendMessage;

    public Task Execute(Friend friend)
    {
        MessagesController.Require().OpenConversation(friend);
        // Nothing is awaited, so a listener hears of the end once the conversation is opened, not
        // when a message is sent.
        return Task.CompletedTask;
    }

    public bool IsAvailable(Friend friend) => FoxieVorn.Instance is { } services && !services.IsOwnPlayer(friend);
}
