using Quorvane.Engine;
using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Friends;

/// <summary>A friend in a narrow list, with the one thing that is most likely wanted: to join them, to invite them, or to take an invitation back.</summary>
public sealed class FriendItemView : FriendRowView
{
    static readonly FriendAction[] Wanted = [FriendAction.RevokeLobbyInvite, FriendAction.JoinGameOrLobby, FriendAction.InviteFriendToLobby];

    /// <summary>They are in the player's lobby.</summary>
    public Image? Check { get; set; }

    /// <summary>Who was shown last.</summary>
    [NotCloned]
    public Friend? Friend { get; private set; }

    /// <param name="height">64 in a list of its own, 52 beside other things.</param>
    public static FriendItemView Add(SceneObject parent, float height)
    {
        FriendItemView row = parent.AddFriendRow("Friend", height, new FriendItemView());
        row.Action!.Owner.Add(new FriendActionButton { Actions = Wanted });
        row.Check = row.Line!.AddImage("In the lobby", Rectangle.Sized(20, 20), Icons.Check, Colors.TextSoft);
        return row;
    }

    public void Show(Friend friend)
    {
        Friend = friend;
        Bind(friend);
        SetSelected(false);
        var lobby = FoxieVorn.Instance?.GetLobby();
        bool isInvited = lobby?.IsInvited(friend) == true;
        Check!.Owner.Active = lobby?.IsMember(friend) == true;
        if (isInvited)
            StatusText!.Value = LocalizedTerms.Lobby.Invited;

        // Who isn't at the game comes into no lobby now. The menu beside the row still offers to invite them.
        var button = Action!.Owner.Require<FriendActionButton>();
        if (friend.OnlineStatus == OnlineStatus.StateOnline || isInvited)
            button.Bind(friend);
        else
            button.Hide();
    }
}
