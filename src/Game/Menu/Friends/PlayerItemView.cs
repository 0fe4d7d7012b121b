/*
 * Turns the common friend row into a wider card with an id, a note and two action buttons. Add
 * rebuilds the parts that AddFriendRow made, and Show fills them for one player. The base class's
 * single action button is removed, so code for these rows must use Refusal and Wanted.
 */
using Quorvane.Engine;
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Friends;

/// <summary>Any player in a wide list: with the id that players tell each other, and what can be done about a friendship.</summary>
public sealed class PlayerItemView : FriendRowView
{
    const float Height = 68;

    public Text? IdText { get; set; }

    /// <summary>How things stand, where nothing is left to do.</summary>
    public Text? Note { get; set; }

    /// <summary>Stands before the other button.</summary>
    public FriendActionButton? Refusal { get; set; }

    public FriendActionButton? Wanted { get; set; }

    /// <param name="wanted">What the list is for, the most wanted first.</param>
    public static PlayerItemView Add(SceneObject parent, params FriendAction[] wanted)
    {
        const float faceSize = 48, buttonHeight = 44;
        PlayerItemView row = parent.AddFriendRow("Player", Height, new PlayerItemView());
        row.Owner.Require<Image>().Color = Colors.Card;
        SceneObject line = row.Line!;
        line.Require<HorizontalLayout>().Spacing = Space.Large;
        line.Require<Rectangle>().SizeDelta = new(-2 * Space.Medium, 0);
        row.Face!.Owner.Parent!.Parent!.Require<Rectangle>().SizeDelta = new(faceSize, faceSize);
        SceneObject texts = row.NameText!.Owner.Parent!;
        // The two lines of text share this height: 22 for the name and 18 for the status with the
        // id.
        texts.Require<Rectangle>().Height = 40;
        (row.NameText.Style, row.NameText.Rectangle.Height) = (TextStyles.Strong with { Size = 17 }, 22);

        // The state is coloured, the id behind it never is.
        row.StatusText!.Owner.Active = false;
        SceneObject second = texts.AddElement("Second line", Rectangle.Sized(0, 18));
        second.Add(new HorizontalLayout());
        // StatusText is pointed at the new text, so a status written through the property appears
        // in the second line and not in the hidden one.
        row.StatusText = second.AddText("Status", Rectangle.Fitted(), "", TextStyles.Small);
        row.IdText = second.AddText("Id", Rectangle.Fitted(), "", TextStyles.Small with { EvenDigits = true }, Colors.TextFaint);

        row.Note = line.AddText("Note", Rectangle.Fitted(), "", TextStyles.Button);
        row.Refusal = AddButton("Refuse", null, FriendAction.IgnoreFriend);
        row.Wanted = AddButton("Wanted", Icons.Plus, wanted);
        // The button that came with the row gives way to the two above, and the property is
        // cleared so that it doesn't lead to a destroyed object.
        World.Current.Destroy(row.Action!.Owner);
        row.Action = null;
        return row;

        FriendActionButton AddButton(string name, Icon? icon, params FriendAction[] actions) =>
            line.AddFittedButton(name, " ", ButtonLook.Normal, icon, buttonHeight).Owner.Add(new FriendActionButton { Actions = actions });
    }

    public void Show(Friend player)
    {
        Bind(player);
        SetSelected(false);
        IdText!.Value = $" · ID {player.Uid}";
        Refusal!.Bind(player);
        Wanted!.Bind(player);
        // The plus is shown only where no relationship exists yet; with any other status the
        // button keeps its text alone.
        Wanted.Owner.Require<ButtonEx>().Icon!.Owner.Active = player.RelationshipStatus == RelationshipStatus.None;
        // Friendship is asked of the services first and wins over the status carried by the
        // player's data.
        Note!.Value = FoxieVorn.Instance?.IsFriend(player.Id) == true ? LocalizedTerms.Friends.YourFriend
            : player.RelationshipStatus == RelationshipStatus.RequestRecipient ? LocalizedTerms.FriendActions.RequestSent
            : "";
        // Must follow both Bind calls, as it looks at whether the buttons are active. A sent
        // request, for example, is noted only in a row where neither button is offered.
        Note.Owner.Active = Note.Value.Length > 0 && !Wanted.Owner.Active && !Refusal.Owner.Active;
    }
}
