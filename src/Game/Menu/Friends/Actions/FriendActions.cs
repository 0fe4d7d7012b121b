using Quorvane.Engine;
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Friends;

/// <summary>All that one can do with another player. A new action is one class and its line here.</summary>
public static class FriendActions
{
    static readonly FriendActionHandler[] Handlers =
    [
        new JoinGameOrLobbyAction(), new InviteFriendToLobbyAction(), new RevokeLobbyInviteAction(), new SendMessageAction(),
        new AddFriendAction(), new IgnoreFriendAction(), new RevokeFriendAction(), new UnblockFriendAction(),
        new KickLobbyMemberAction(), new RemoveFriendAction(), new BlockFriendAction(),
    ];

    /// <summary>In the order of a menu: first what most players want, last what is lost for good.</summary>
    public static IReadOnlyList<FriendActionHandler> All => Handlers;

    public static FriendActionHandler Get(FriendAction action) => Array.Find(Handlers, handler => handler.Id == action)
        ?? throw new ArgumentOutOfRangeException(nameof(action), action, "Nothing can do this. Add the action to the list here.");

    /// <summary>The first of the actions that makes sense for the player; null when none does.</summary>
    public static FriendActionHandler? FindFirst(IReadOnlyList<FriendAction> actions, Friend friend)
    {
        foreach (FriendAction action in actions)
        {
            if (Get(action) is { } handler && handler.IsAvailable(friend))
                return handler;
        }

        return null;
    }

    /// <summary>Ends what is between the player and another one: a friendship, or a request of either. Only the answer decides whether it has ended.</summary>
    internal static async Task EndRelationship(Friend friend)
    {
        Task request = FoxieVorn.Instance!.IgnoreFriend(friend.Id);
        await UiTaskRunner.RunWithProgress(request);
        if (request.IsCompletedSuccessfully)
            friend.RelationshipStatus = RelationshipStatus.None;
    }

    /// <summary>Doesn't wait for the end. What no longer makes sense isn't done: a request that was accepted meanwhile is a friendship now.</summary>
    /// <param name="listener">Told when the action has ended. Its screen may have gone by then.</param>
    public static void Execute(FriendAction action, Friend friend, FriendActionListener? listener)
    {
        Run().Forget();

        async Task Run()
        {
            if (Get(action) is var handler && handler.IsAvailable(friend))
                await handler.Execute(friend);
            if (listener is not Component screen || screen.Exists())
                listener?.OnActionExecuted(action, friend);
        }
    }
}
