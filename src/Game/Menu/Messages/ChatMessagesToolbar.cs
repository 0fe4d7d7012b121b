/*
 * Builds and fills the bar above a conversation: the friend's face, online mark, name and status,
 * and a button that opens a menu of actions. ChatMessagesView creates it through Add, calls
 * ShowFriend whenever it shows a conversation, and Hide when it closes. The Friend property links
 * the two halves, as the menu acts on whoever is set there.
 */
using Quorvane.Engine;
using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Friends;

/// <summary>Whose conversation is open, how they are, and what can be done with them.</summary>
public sealed class ChatMessagesToolbar : View
{
    AvatarImage face = null!;
    OnlineMark mark = null!;
    Text nameText = null!;
    Text statusText = null!;
    FriendActionPopupMenu friendActionPopupMenu = null!;

    /// <summary>
    /// Set while the bar is shown and null again after Hide.
    /// </summary>
    public Friend? Friend { get; private set; }

    public static ChatMessagesToolbar Add(SceneObject parent, Rectangle place, FriendActionListener listener)
    {
        const float faceSize = 42, gapForEscape = 64;
        SceneObject item = parent.AddElement("Partner", place);
        SceneObject line = item.AddElement("Line", Rectangle.Fill(new Edges(Space.Large, 0, gapForEscape, 0)));
        line.Add(new HorizontalLayout { Spacing = Space.Medium, Alignment = Corner.Left, Stretch = false });
        SceneObject person = line.AddElement("Person", Rectangle.Sized(faceSize, faceSize));
        var toolbar = new ChatMessagesToolbar { face = person.AddAvatar("Face", Rectangle.Fill()) };
        toolbar.mark = person.AddOnlineMark(Rectangle.At(Corner.BottomRight, -4, -4, 14, 14));
        SceneObject texts = line.AddElement("Texts", Rectangle.Sized(0, 39, grow: 1));
        texts.Add(new VerticalLayout());
        toolbar.nameText = texts.AddText("Name", Rectangle.Sized(0, 22), "", TextStyles.Strong with { Size = 17 });
        toolbar.statusText = texts.AddText("Status", Rectangle.Sized(0, 17), "", TextStyles.Small);
        toolbar.nameText.Overflow = toolbar.statusText.Overflow = TextOverflow.Dots;
        ButtonEx more = line.AddButton("More", Rectangle.Sized(Space.Control, Space.Control), "", ButtonLook.Normal, Icons.More);
        // The menu hangs on the item and not on the line, whose horizontal layout would otherwise
        // arrange it among the face and the texts.
        toolbar.friendActionPopupMenu = FriendActionPopupMenu.Add(item);
        toolbar.friendActionPopupMenu.Listener = listener;
        // Friend is read at the click, so one handler serves whichever friend is shown by then.
        more.Clicked += () => toolbar.friendActionPopupMenu.Show(
            toolbar.Friend!, more.Owner.Require<Rectangle>().ToScreen(default), rightFirst: false);
        // Nothing is to be seen until ShowFriend, so the button can't be pressed while Friend is
        // still null.
        item.Active = false;
        return item.Add(toolbar);
    }

    public void ShowFriend(Friend friend)
    {
        Friend = friend;
        face.ShowAvatar(friend);
        mark.Show(friend.OnlineStatus);
        nameText.Value = friend.Name;
        statusText.Value = PresenceText.StatusText(friend);
        // Only StateOnline gets the good colour; any other status is faint.
        statusText.Color = friend.OnlineStatus == OnlineStatus.StateOnline ? Colors.Good : Colors.TextFaint;
        Show();
    }

    public override void Hide()
    {
        // The menu belongs to the friend who is about to be cleared, so it is hidden first.
        friendActionPopupMenu.Hide();
        Friend = null;
        base.Hide();
    }
}
