/*
 * Shows who invites the player, with one button to decline and one to join, and passes the answer
 * on through two callbacks. Add builds the panel hidden, and ShowInviter writes the name and shows
 * it. The panel doesn't keep the invitation, so its owner has to know which one an answer is for.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Friends;

/// <summary>In a conversation: the friend's invitation, which waits for an answer.</summary>
public sealed class LobbyInvitePanel : View
{
    Text nameText = null!;

    public Action? Accepted { get; set; }

    public Action? Rejected { get; set; }

    public static LobbyInvitePanel Add(SceneObject parent, Rectangle place)
    {
        const float buttonHeight = 44;
        SceneObject item = parent.AddElement("Invitation", place);
        item.Add(new Image { Sprite = Shapes.Control, Color = Colors.Own });
        item.AddImage("Edge", Rectangle.Fill(), Shapes.ControlOutline, Colors.Accent);
        SceneObject line = item.AddElement("Line", Rectangle.Fill(new Edges(Space.Large, 0, 10, 0)));
        line.Add(new HorizontalLayout { Spacing = Space.Small, Alignment = Corner.Left, Stretch = false });
        var panel = new LobbyInvitePanel { nameText = line.AddText("Name", Rectangle.Sized(0, 46, grow: 1), "", TextStyles.Strong with { Size = 16 }) };
        panel.nameText.Wrap = true;
        ButtonEx reject = line.AddFittedButton("Reject", static () => LocalizedTerms.Lobby.NotNow, height: buttonHeight);
        // The callback is looked up at the click, so it can be set after Add; while it is null,
        // the click does nothing.
        reject.Clicked += () => panel.Rejected?.Invoke();
        line.AddButton("Accept", Rectangle.Sized(110, buttonHeight), static () => LocalizedTerms.FriendActions.Join, ButtonLook.Primary).Clicked += () => panel.Accepted?.Invoke();
        // Stays hidden until ShowInviter has a name to write.
        item.Active = false;
        return item.Add(panel);
    }

    public void ShowInviter(LobbyInvite invite)
    {
        nameText.Value = LocalizedTerms.Lobby.InvitedBy.With(invite.Player.Name);
        Show();
    }
}
