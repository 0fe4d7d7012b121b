/*
 * Builds two tiles at the lower right, the shop above the medals. The shop's click goes to the
 * main controller, which is looked up only then. The medals have two forms, chosen once by whether
 * the settings name a page for them: with one, the tile shows a globe and opens that page;
 * without, a MedalTile shows the progress and a click opens the medals in the game.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Menu;

/// <summary>The ways from Play to the shop and to the medals.</summary>
static class PlayTiles
{
    const float Width = 304;

    public static void Add(SceneObject parent)
    {
        AddShop(parent);
        AddMedals(parent);
    }

    static void AddShop(SceneObject parent)
    {
        const float height = 128, caseSize = 176;
        SceneObject tile = parent.AddElement("Shop", Rectangle.At(Corner.BottomRight, Space.Screen, 88, Width, height));
        // The mask is on the ground and not on the tile, or it would cut the case. That is 176
        // high on a tile of 128 and begins 44 above it, so it also ends 4 below.
        SceneObject ground = tile.AddElement("Ground", Rectangle.Fill());
        ground.Add(new Mask { Radius = Shapes.PanelRadius });
        ground.Add(new Image { Sprite = Shapes.Panel, Color = Colors.Ct.Wide, TakesPointer = false });
        ground.AddFacets(Width, height, 500);
        Image picture = tile.AddImage("Case", Rectangle.At(Corner.TopRight, 2, -44, caseSize, caseSize), Assets.Load<PictureSprite>("pictures/items/OriginCase.png"));
        picture.KeepProportions = true;
        tile.AddText("Name", Rectangle.At(Corner.BottomLeft, 20, 34, 140, 30), "Origin", TextStyles.Name with { Size = 26 });
        tile.AddText("Text", Rectangle.At(Corner.BottomLeft, 20, 16, 180, 18), static () => LocalizedTerms.Play.CasesInShop, TextStyles.Small with { Weight = FontWeight.SemiBold });
        // The image of the ground takes no pointer, so this clear one gives the tile a surface to
        // point at.
        tile.Add(new Image { Color = Color.Clear });
        tile.Add(new CardButton { Colors = null, Picture = picture.Rectangle }).Clicked += static () => MainController.Instance?.OpenShop().Forget();
        tile.Add(new ButtonClickPlay());
    }

    static void AddMedals(SceneObject parent)
    {
        // The shop stands at a fixed 88 from the bottom: if this height or Space.Screen grows, the
        // two tiles can meet.
        SceneObject tile = parent.AddElement("Medals", Rectangle.At(Corner.BottomRight, Space.Screen, Space.Screen, Width, 56));
        tile.Add(new Image { Sprite = Shapes.Panel, Color = Colors.CardPointed });
        Image picture = tile.AddImage("Medal", Rectangle.At(Corner.Left, 10, 0, 40, 40));
        picture.KeepProportions = true;
        tile.AddText("Text", Rectangle.Fill(new Edges(60, 0, 50, 0)), static () => LocalizedTerms.Play.Medals, TextStyles.Strong);
        // Read once and kept for the click below, so that the globe and what the click does agree
        // even if the setting changes later.
        string page = VornSettings.Instance.MedalsPage;
        if (page.Length > 0)
            tile.AddImage("Globe", Rectangle.At(Corner.Right, Space.Large, 0, 18, 18), Icons.Globe, Colors.TextSoft);
        else
            tile.Add(new MedalTile { Picture = picture, Way = tile.AddText("Way", Rectangle.At(Corner.Right, Space.Large, 0, 120, 24), "", TextStyles.Strong, null, Corner.Right) });
        tile.Add(new Button { Colors = ButtonLook.CardStates }).Clicked += () =>
        {
            if (page.Length > 0)
                WebPages.Open(page);
            else
                MedalsController.Instance?.Open();
        };
        tile.Add(new ButtonClickPlay());
    }
}
