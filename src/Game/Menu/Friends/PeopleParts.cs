using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Friends;

/// <summary>What the screens of people share.</summary>
static class PeopleParts
{
    /// <summary>The column in which a screen stands that leaves the soldier in sight.</summary>
    public static SceneObject AddPeopleColumn(this SceneObject screen)
    {
        const float left = Space.MenuLeft, width = Space.MenuColumn, top = Space.MenuTop, bottom = Space.Screen;
        screen.AddShadeAtLeft(0.9f);
        Rectangle place = Rectangle.Along(Side.Left, width, left);
        (place.SizeDelta, place.Position) = (new(width, -top - bottom), new(left, (bottom - top) / 2));
        return screen.AddElement("Column", place);
    }

    /// <summary>A text field with a lens before what is typed.</summary>
    public static TextField AddSearchField(this SceneObject parent, string name, Rectangle place, float letterSize)
    {
        const float lens = 18, before = 14;
        TextField field = parent.AddTextField(name, place, static () => LocalizedTerms.Friends.SearchHint);
        field.CharacterLimit = 64;   // more than any name has
        field.Owner.AddImage("Lens", Rectangle.At(Corner.Left, before, 0, lens, lens), Icons.Search, Colors.TextSoft);
        Rectangle room = field.Content!.Owner.Parent!.Require<Rectangle>();
        (room.SizeDelta, room.Position) = (new(-(before + lens + 20), 0), new((before + lens - 4) / 2, 0));
        field.Content.Style = TextStyles.Body with { Size = letterSize, Weight = FontWeight.SemiBold };
        return field;
    }
}
