/*
 * Builds the player's face, name, medal, id and level, one after the other, over a dark glow. The
 * pieces are then handed to a ShortProfileView, and that to a ShortProfileController together with
 * the two dialogs for changing name and face. Nothing is kept here: the texts made here start
 * empty, and the view holds what is to be filled.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Profile;

namespace Quorvane.Zandrove.Menu;

/// <summary>The player at the upper left of Play, over the world.</summary>
static class OwnHead
{
    static readonly Color Edge = Color.Hex(0x04090E, 0.36f);

    public static void Add(SceneObject parent)
    {
        // The name and the id both begin at face + Space.Large, so a larger face pushes them to
        // the right together. The level begins at 100, below the 80 of the face.
        const float face = 80, width = 320, shield = 52;
        // Darkness that is strongest in the corner.
        parent.AddImage("Shade", Rectangle.At(Corner.TopLeft, Sidebar.Width - 800, -450, 1600, 900), Parts.Glow, Colors.Shade.WithAlpha(1));
        SceneObject item = parent.AddElement("Own", Rectangle.At(Corner.TopLeft, Space.MenuLeft, Space.Screen, width + 160, 152));
        (AvatarImage picture, Button pictureButton) = ProfileParts.AddFace(item, Rectangle.At(Corner.TopLeft, 0, 0, face, face));
        SceneObject line = item.AddElement("Name line", Rectangle.At(Corner.TopLeft, face + Space.Large, 11, width, 40));
        line.Add(new HorizontalLayout { Spacing = 10, Alignment = Corner.Left, Stretch = false });
        (Text name, Button nameButton) = ProfileParts.AddName(line, Rectangle.Fitted(), TextStyles.Name, 270, hasPen: false);
        Image badge = line.AddImage("Medal", Rectangle.Sized(38, 38));
        Text id = item.AddText("Id", Rectangle.At(Corner.TopLeft, face + Space.Large, 51, width, 18), "", TextStyles.Small);

        SceneObject level = item.AddElement("Level", Rectangle.At(Corner.TopLeft, 0, 100, width, shield));
        Image icon = level.AddImage("Rank", Rectangle.At(Corner.Left, 0, 0, shield, shield));
        // Of the height of 52, the edges of 8 leave 36. A strip of 24 at the top and one of 8 that
        // begins at 28 fill this exactly, so a change of one height needs a change of the others.
        SceneObject column = level.AddElement("Column", Rectangle.Fill(new Edges(shield + Space.Medium, 8, 0, 8)));
        Text number = column.AddText("Number", Rectangle.Along(Side.Top, 24), "", TextStyles.Row);
        PlayerLevelView view = ProfileParts.AddLevel(column, Rectangle.Along(Side.Top, 8, 28), Rectangle.Along(Side.Top, 24), icon, number, Colors.Night.WithAlpha(0.72f), alignment: Corner.Right);
        // These texts stand on the world and not on a panel, so they share one dark edge.
        name.Shadow = id.Shadow = number.Shadow = view.XpText.Shadow = Edge;
        // The dialogs are added to the parent, since the rectangle of the head is only as large as
        // the head.
        item.Add(new ShortProfileController
        {
            View = item.Add(new ShortProfileView
            {
                AvatarImage = picture, AvatarButton = pictureButton, IdText = id, NameText = name, NameButton = nameButton, BadgeImage = badge, LevelView = view,
            }),
            NameChangeDialog = PlayerNameChangeDialog.Add(parent),
            AvatarSelectDialog = AvatarSelectDialog.Add(parent),
        });
    }
}
