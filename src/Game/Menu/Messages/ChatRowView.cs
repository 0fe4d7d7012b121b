/*
 * Builds one entry of the conversation list and fills it from a ChatRow. Add makes the tree of
 * images and texts once, with empty strings, and hands the finished parts to the view's
 * properties; SetRow then overwrites what depends on the conversation, and SetSelected switches
 * the highlight. The properties are null until Add has set them, so a view has to come from Add
 * before the other two methods can be called.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Friends;

/// <summary>A friend in the list of conversations, with the last thing that was said.</summary>
public sealed class ChatRowView : View
{
    const float Height = 68;

    public Image? Selected { get; set; }

    public AvatarImage? Face { get; set; }

    public OnlineMark? Mark { get; set; }

    public Text? NameText { get; set; }

    public Text? LastMessageText { get; set; }

    public Text? DateTimeText { get; set; }

    /// <summary>Its parent is the pill.</summary>
    public Text? UnreadMessageCount { get; set; }

    public static ChatRowView Add(SceneObject parent)
    {
        const float faceSize = 46;
        SceneObject item = parent.AddElement("Conversation", Rectangle.Sized(0, Height));
        item.Add(new Image { Sprite = Shapes.Control, Color = Colors.Chosen });
        item.Add(new Button { Colors = ButtonLook.MenuStates });
        Image selected = item.AddImage("Selected", Rectangle.Fill(), Shapes.Control, Colors.Chosen);
        SceneObject line = item.AddElement("Line", Rectangle.Fill(new Edges(10, 0)));
        line.Add(new HorizontalLayout { Spacing = Space.Medium, Alignment = Corner.Left, Stretch = false });
        SceneObject face = line.AddElement("Person", Rectangle.Sized(faceSize, faceSize));
        var row = new ChatRowView { Selected = selected, Face = face.AddAvatar("Face", Rectangle.Fill()) };
        row.Mark = face.AddOnlineMark(Rectangle.At(Corner.BottomRight, -4, -4, 14, 14));
        // Width 0 with grow 1 gives the texts what the avatar leaves free. The height of 42 holds
        // the two lines of 21 and 20.
        SceneObject texts = line.AddElement("Texts", Rectangle.Sized(0, 42, grow: 1));
        texts.Add(new VerticalLayout());
        SceneObject first = AddLine(texts, 21);
        row.NameText = first.AddText("Name", Rectangle.Sized(0, 21, grow: 1), "", TextStyles.Strong with { Size = 16 });
        row.DateTimeText = first.AddText("Time", Rectangle.Fitted(), "", TextStyles.Small with { Size = 12 }, Colors.TextFaint);
        SceneObject second = AddLine(texts, 20);
        row.LastMessageText = second.AddText("Last message", Rectangle.Sized(0, 20, grow: 1), "");
        // A long name or message ends in dots, so it can't push the time or the count out of the
        // row.
        row.NameText.Overflow = row.LastMessageText.Overflow = TextOverflow.Dots;
        row.UnreadMessageCount = second.AddCount("New", Rectangle.Sized(0, 0));
        return item.Add(row);

        static SceneObject AddLine(SceneObject column, float height)
        {
            SceneObject line = column.AddElement("Line", Rectangle.Sized(0, height));
            line.Add(new HorizontalLayout { Spacing = 6, Alignment = Corner.Left, Stretch = false });
            return line;
        }
    }

    public void SetSelected(bool selected) => Selected!.Enabled = selected;

    /// <summary>
    /// Sets both outcomes of each condition, so nothing of the row shown before stays behind.
    /// </summary>
    public void SetRow(ChatRow row)
    {
        int count = row.UnreadCount;
        bool isInvited = row.Invite != null;
        Face!.ShowAvatar(row.Friend);
        Mark!.Show(row.Friend.OnlineStatus);
        NameText!.Value = row.Friend.Name;
        // Time is 0 when there is neither a message nor an invitation, as in a conversation just
        // begun; the date stays blank then.
        DateTimeText!.Value = row.Time > 0 ? DateText.MessageTimeText(row.Time) : "";
        LastMessageText!.Value = isInvited ? LocalizedTerms.Lobby.InviteMessage : PlainText.Line(row.Conversation.LastMessage);
        // The invitation comes first: with no unread messages but one invitation, count is 1, and
        // the line is in the accent colour and semi-bold.
        LastMessageText.Color = isInvited ? Colors.Accent : count > 0 ? Colors.Text : Colors.TextSoft;
        LastMessageText.Style = TextStyles.Body with { Size = 14, Weight = count > 0 ? FontWeight.SemiBold : FontWeight.Regular };
        UnreadMessageCount!.Write(count);
        // Switches off the pill itself, for hiding the text alone would leave an empty pill.
        UnreadMessageCount.Owner.Parent!.Active = count > 0;
    }
}
