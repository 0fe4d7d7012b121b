/*
 * Builds the card at the side of the profile and keeps two things on it current: the ground's
 * colour and the soldier's portrait. Add puts together the layers from back to front and hands the
 * profile's texts and buttons to a ShortProfileController, which fills them from then on. The
 * portrait is taken lazily: Update asks for it while there is no texture, and ForgetPortrait
 * clears the texture so that the next Update takes a new one.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Menu;

namespace Quorvane.Zandrove.Profile;

/// <summary>The player's own soldier before the colour of their rank, with everything that they are known by.</summary>
public sealed class OwnCard : View
{
    /// <summary>So many levels make one rank.</summary>
    const int LevelsOfRank = 4;

    Image ground = null!;
    RawImage soldier = null!;

    public static OwnCard Add(SceneObject parent, Rectangle place)
    {
        // Only the facets and shades are drawn for this size. The card itself takes whatever place
        // it is given.
        const float width = 344, height = 672;
        SceneObject item = parent.AddElement("Card", place);
        item.Add(new Mask { Radius = Shapes.PanelRadius });
        var card = new OwnCard { ground = item.Add(new Image { Sprite = Shapes.Panel, TakesPointer = false }) };
        item.AddFacets(width, height);
        item.AddImage("Light", Rectangle.Between(new(-0.2f, 0.3f), new(1.2f, 1.1f)), Parts.Glow, Color.Hex(0xFFF0BE, 0.5f));
        card.soldier = item.AddElement("Soldier", Rectangle.Fill()).Add(new RawImage { TakesPointer = false, Enabled = false });
        item.AddShadeBelow(380, width, Colors.Shade.WithAlpha(0.96f));
        item.AddShadeBelow(260, width, Colors.Shade.WithAlpha(0.8f));
        // The dialogs hang below the parent and not below the card, whose mask would cut them: the
        // one for the name is 520 wide, the card's drawing 344.
        item.Add(new ShortProfileController
        {
            View = AddProfile(item),
            NameChangeDialog = PlayerNameChangeDialog.Add(parent),
            AvatarSelectDialog = AvatarSelectDialog.Add(parent),
        });
        // Joins the object last, when its fields are set, because Update reads the soldier without
        // asking for null.
        return item.Add(card);
    }

    /// <summary>
    /// Levels count from 0 and the division drops the rest: levels 0 to 3 give rank 0, level 4
    /// begins rank 1.
    /// </summary>
    public void ShowRank() => ground.Color = CollectionColors.OfRank(ProfileManager.Instance.CurrentLevel / LevelsOfRank);

    /// <summary>The player may hold something else by now.</summary>
    public void ForgetPortrait()
    {
        World.Destroy(soldier.Texture);
        // The missing texture is the sign for Update to take another. Until then the image stays
        // switched off.
        soldier.Texture = null;
        soldier.Enabled = false;
    }

    /// <summary>Nobody stands there until the menu's world has loaded.</summary>
    public override void Update(float seconds)
    {
        const int finer = 2;
        if (soldier.Texture != null)
            return;
        // Two pixels for each unit of the canvas, so a card 344 wide gets a portrait of 688. The
        // size is read only now, and a later change of it does not take the portrait anew.
        Vector2 size = Rectangle.Size * finer;
        soldier.Texture = MenuWorld.Instance?.TakePortrait(MenuSoldier.Own, (int)size.X, (int)size.Y);
        soldier.Enabled = soldier.Texture != null;
    }

    static ShortProfileView AddProfile(SceneObject card)
    {
        const float face = 72, left = 20;
        SceneObject item = card.AddElement("Profile", Rectangle.Fill());
        SceneObject who = item.AddElement("Who", Rectangle.Along(Side.Bottom, face, 132, left));
        (AvatarImage picture, Button pictureButton) = ProfileParts.AddFace(who, Rectangle.At(Corner.Left, 0, 0, face, face));
        // Keeps 86 free at the left for the face of 72 and its gap, and 56 at the right for the
        // medal of 52.
        SceneObject texts = who.AddElement("Texts", Rectangle.Fill(new Edges(face + 14, 0, 56, 4)));
        (Text name, Button nameButton) = ProfileParts.AddName(texts, Rectangle.Along(Side.Top, 46), TextStyles.Name with { Size = 40 }, 134, hasPen: true);
        Text id = texts.AddText("Id", Rectangle.Along(Side.Top, 18, 46), "", TextStyles.Small, Colors.TextCalm);
        Image badge = who.AddImage("Medal", Rectangle.At(Corner.Right, 0, 0, 52, 52));

        const float shield = 84;
        SceneObject level = item.AddElement("Level", Rectangle.Along(Side.Bottom, shield, Space.Screen, Space.Large));
        Image icon = level.AddImage("Rank", Rectangle.At(Corner.Left, 0, 0, shield, shield));
        SceneObject column = level.AddElement("Column", Rectangle.Fill(new Edges(shield + Space.Medium, 0, 4, 7)));
        Text number = column.AddText("Number", Rectangle.Along(Side.Top, 26), "", new TextStyle(20, FontWeight.Bold, 1.3f));
        Text rank = column.AddText("Name", Rectangle.Along(Side.Top, 26), "", TextStyles.Strong with { Size = 14 }, Colors.TextCalm, Corner.Right);
        return item.Add(new ShortProfileView
        {
            AvatarImage = picture,
            AvatarButton = pictureButton,
            IdText = id,
            NameText = name,
            NameButton = nameButton,
            BadgeImage = badge,
            LevelView = ProfileParts.AddLevel(column, Rectangle.Along(Side.Top, 10, 34), Rectangle.Along(Side.Top, 18, 50), icon, number, Colors.Gauge, rank),
        });
    }
}
