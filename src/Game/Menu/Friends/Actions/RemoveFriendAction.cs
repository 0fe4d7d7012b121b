/*
 * Ends a friendship once the player has confirmed it in a dialog.
 */
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Friends;

public sealed class RemoveFriendAction : FriendActionHandler
{
    public FriendAction Id => FriendAction.RemoveFriend;

    public string Label => LocalizedTerms.FriendActions.Remove;

    public async Task Execute(Friend friend)
    {
        var remove = new DialogButton(static () => LocalizedTerms.FriendActions.RemoveVerb) { IsLoss = true };
        Dialog question = Dialogs.CreateConfirm(LocalizedTerms.Friends.RemoveTitle, LocalizedTerms.Friends.RemoveText, remove);
        // Waits for the dialog's routine, so nothing is sent before the player has answered.
        await CoroutineAwaiter.AwaitRoutine(question.WaitForResult());
        // Compared with the very button made above; any other result keeps the friend.
        if (question.Result == remove)
            await FriendActions.EndRelationship(friend);
    }

    public bool IsAvailable(Friend friend) => FoxieVorn.Instance is { } services && services.IsFriend(friend.Id);
}
