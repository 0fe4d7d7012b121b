/*
 * Builds the row for one player: a face with a mark at its corner, two lines of text and a hidden
 * button. AddFriendRow puts these parts into the fields of the view it was given and adds that
 * view last. AddOnlineMark makes the mark from a ring and a disc of one size and leaves the choice
 * between them to the OnlineMark.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Kit;

public static partial class Parts
{
    /// <summary>A player in a list, which copies the row: see <see cref="AddList"/>.</summary>
    /// <param name="height">52 beside other things, 64 in a list of its own.</param>
    /// <param name="row">The class of the screen, which may show more.</param>
    public static T AddFriendRow<T>(this SceneObject parent, string name, float height, T row)
        where T : FriendRowView
    {
        // A row of 64 has 20 to spare in height beside a face of 44; one of 52 has 16 beside a
        // face of 36.
        float faceSize = height >= 64 ? 44 : 36;
        SceneObject item = parent.AddElement(name, Rectangle.Sized(0, height));
        item.Add(new Image { Sprite = Shapes.Control, Color = Colors.CardPointed });
        item.Add(new Button { Colors = ButtonLook.CardStates });
        SceneObject line = item.AddElement("Line", Rectangle.Fill(new Edges(Space.Small, 0)));
        line.Add(new HorizontalLayout { Spacing = Space.Medium, Alignment = Corner.Left, Stretch = false });
        SceneObject face = line.AddElement("Person", Rectangle.Sized(faceSize, faceSize));
        row.Face = face.AddAvatar("Face", Rectangle.Fill());
        row.Mark = face.AddOnlineMark(Rectangle.At(Corner.BottomRight, -4, -4, 14, 14));
        // The two lines are 19 and 16 high, 35 together. The column grows into the width that the
        // face and the button leave.
        SceneObject texts = line.AddElement("Texts", Rectangle.Sized(0, 35, grow: 1));
        texts.Add(new VerticalLayout());
        row.NameText = texts.AddText("Name", Rectangle.Sized(0, 19), "", TextStyles.Strong);
        row.StatusText = texts.AddText("Status", Rectangle.Sized(0, 16), "", TextStyles.Caption with { Weight = FontWeight.Medium });
        row.NameText.Overflow = row.StatusText.Overflow = TextOverflow.Dots;
        row.Action = line.AddFittedButton("Action", "", height: 32);
        // The caption exists although it is empty, so a view can set its words before it shows the
        // button.
        row.Action.Owner.Active = false;
        row.Line = line;
        return item.Add(row);
    }

    /// <summary>At the corner of a face.</summary>
    public static OnlineMark AddOnlineMark(this SceneObject face, Rectangle place)
    {
        // In the place of 14 that a friend row gives, 8 leaves a dark rim of 3 all round.
        const float size = 8;
        SceneObject item = face.AddImage("Online", place, RoundedShape.Pill, Colors.Night).Owner;
        Image ring = item.AddImage("Ring", Rectangle.At(Corner.Center, 0, 0, size, size), new RoundedShape(size, outline: 1.5f));
        Image disc = item.AddImage("Disc", Rectangle.At(Corner.Center, 0, 0, size, size), RoundedShape.Pill);
        return item.Add(new OnlineMark { Disc = disc, Ring = ring });
    }
}
