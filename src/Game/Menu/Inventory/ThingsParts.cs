using System.Numerics;
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Inventory;

/// <summary>What several screens of things have in common.</summary>
static class ThingsParts
{
    static readonly Vector2 CellSize = new(193, 182);

    /// <summary>Things in pages, four by three on most screens.</summary>
    /// <param name="place">A column at the left, if it says nothing else.</param>
    public static void AddThingsGrid<TM>(this SceneObject screen, string name, SlideView<InventoryItemView, TM> grid, Rectangle? place = null)
        where TM : class => screen.AddSlides(
            name, place ?? Rectangle.Between(Vector2.Zero, new(0, 1), new Edges(Space.MenuLeft, Space.Screen, -(Space.MenuLeft + Space.MenuColumn), Space.MenuTop)), grid, CellSize,
            static parent => parent.AddThing("Thing", Rectangle.Sized(0, 0), new InventoryItemView()), emptyIcon: Icons.Inventory);

    /// <summary>The name of a currency, and beside it how much the player needs.</summary>
    /// <returns>The second.</returns>
    public static Text AddMoneyTitle(this SceneObject dialog, Func<string> name)
    {
        SceneObject line = dialog.AddElement("Title", Rectangle.Along(Side.Top, 44));
        line.Add(new HorizontalLayout { Spacing = 28, Alignment = Corner.Left, Stretch = false });
        line.AddText("Name", Rectangle.Fitted(), name, TextStyles.Name with { Size = 36 });
        return line.AddShortage("Short", Rectangle.Fitted());
    }

    /// <summary>For a large card in its colour under the pointer.</summary>
    /// <param name="atRest">How bright it is without one, up to 255.</param>
    public static StateColors PosterStates(byte atRest) => ButtonLook.CardStates with
    {
        Normal = new Color(atRest, atRest, atRest),
        Pressed = new Color(atRest, atRest, atRest),
    };

    /// <summary>Golden ground for money, with a light on it.</summary>
    /// <param name="width">At most so large are the facets.</param>
    /// <param name="lightMin">Where the light lies, as parts of the card: its lower left corner.</param>
    /// <param name="lightMax">Its upper right corner.</param>
    public static SceneObject AddMoneyCard(this SceneObject parent, string name, Rectangle place, float width, float height, Vector2 lightMin, Vector2 lightMax)
    {
        SceneObject card = parent.AddElement(name, place);
        card.Add(new Mask { Radius = Shapes.PanelRadius });
        card.Add(new Image { Sprite = Shapes.Panel, Color = Colors.MoneyPointed });
        card.AddFacets(width, height);
        card.AddImage("Light", Rectangle.Between(lightMin, lightMax), Parts.Glow, Color.Hex(0xFFE39A, 0.42f));
        return card;
    }

    /// <summary>The answers of a dialog at its lower edge: the one that changes nothing, and what the dialog is for.</summary>
    /// <param name="below">How far above the usual edge.</param>
    /// <returns>The second.</returns>
    public static ButtonEx AddAnswers(this SceneObject dialog, Func<string> caption, Action cancel, float height = 52, float below = -4)
    {
        const float cancelWidth = 130;
        SceneObject row = dialog.AddElement("Answers", Rectangle.Along(Side.Bottom, height, below));
        row.Add(new HorizontalLayout { Spacing = 10 });
        row.AddButton("Cancel", Rectangle.Sized(cancelWidth, 0), static () => LocalizedTerms.Common.Cancel).Clicked += cancel;
        ButtonEx main = row.AddButton("Main", Rectangle.Sized(0, 0, grow: 1), caption, ButtonLook.Primary);
        main.Text!.Style = main.Text.Style with { Size = height > 50 ? 19 : 17 };
        return main;
    }

    /// <summary>The ground of a screen that covers everything.</summary>
    /// <param name="edge">Its colour where the light doesn't reach.</param>
    /// <returns>Its light, which takes any colour.</returns>
    public static Image AddFullGround(this SceneObject screen, int edge = 0x0B141D)
    {
        screen.AddImage("Ground", Rectangle.Fill(), null, Color.Hex(edge)).TakesPointer = true;
        Image glow = screen.AddImage("Glow", Rectangle.Between(new(-0.1f, -0.06f), new(1.1f, 1.26f)), Parts.Glow);
        screen.AddFacets(1024, 512);
        return glow;
    }

    /// <summary>What a screen that covers everything is about, at its upper left corner.</summary>
    public static (Image Emblem, Text Kind, Text Name) AddFullTitle(this SceneObject screen)
    {
        const float left = 72, textLeft = left + 72 + 18;
        return (
            screen.AddImage("Emblem", Rectangle.At(Corner.TopLeft, left, 40, 72, 72)),
            screen.AddText("Kind", Rectangle.At(Corner.TopLeft, textLeft, 40, 500, 22), "", TextStyles.Row, Colors.TextCalm),
            screen.AddText("Name", Rectangle.At(Corner.TopLeft, textLeft, 62, 900, 54), "", TextStyles.Huge with { Size = 52 }));
    }

    /// <summary>The yellow line on which the band of a case comes to rest.</summary>
    public static SceneObject AddMarker(this SceneObject screen, float top)
    {
        const float beyond = 12, width = 4;
        SceneObject marker = screen.AddElement("Marker", Rectangle.At(Corner.Top, 0, top - beyond, 40, RouletteView.Height + (2 * beyond)));
        marker.AddImage("Line", Rectangle.Between(new(0.5f, 0), new(0.5f, 1), new Edges(-width / 2, 0)), null, Colors.Accent);
        marker.AddImage("Upper tip", Rectangle.At(Corner.Top, 0, -10, 40, 40), new Icon("M0 0H24L12 14.4Z"), Colors.Accent);
        marker.AddImage("Lower tip", Rectangle.At(Corner.Bottom, 0, -10, 40, 40), new Icon("M0 24H24L12 9.6Z"), Colors.Accent);
        return marker;
    }

    /// <summary>What closes a screen that covers everything, at its upper right corner.</summary>
    public static CloseButton AddWayBack(this SceneObject screen)
    {
        const float margin = 72;
        SceneObject row = screen.AddElement("Way back", Rectangle.At(Corner.TopRight, margin, 40, 0, 22));
        row.Get<Rectangle>()!.FitWidth = true;
        row.Add(new HorizontalLayout { Spacing = 10, Alignment = Corner.Right, Stretch = false });
        row.AddText("Text", Rectangle.Fitted(), static () => LocalizedTerms.Common.Back, TextStyles.Small, Colors.TextSoft);
        return row.AddEscape("Key", Rectangle.Sized(0, 0));
    }

    /// <summary>The thing takes all of its ground: its name stands elsewhere.</summary>
    public static void UseWholePlace(this ThingView view)
    {
        const float margin = 6;
        Rectangle picture = view.Picture!.Rectangle;
        (picture.AnchorMin, picture.AnchorMax) = (Vector2.Zero, Vector2.One);
        (picture.OffsetMin, picture.OffsetMax) = (new Vector2(margin), new Vector2(-margin));
        view.Line!.Enabled = false;
    }

    public static Sprite MoneyPicture(string name) => Assets.Load<PictureSprite>($"pictures/interface/{name}.png");

    /// <summary>Of the thing's collection; null for one without.</summary>
    public static Sprite? EmblemOf(InventoryItemDefinition thing) =>
        thing.GetCollection() is { } collection && Assets.Exists(ItemLook.EmblemPathOf(collection)) ? Assets.Load<PictureSprite>(ItemLook.EmblemPathOf(collection)) : null;
}
