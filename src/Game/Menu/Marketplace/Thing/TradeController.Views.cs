/*
 * Builds the scene objects of the trade screen and places its columns according to the width. Add
 * creates the head and three columns, and has AddThing and AddSales fill the first two; the
 * columns get their real places only in Arrange. LateUpdate calls Arrange whenever the width
 * differs from the one last arranged. From 1200 on the columns stand side by side; below that the
 * log becomes a low strip under the offers.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>Three columns: what it is, who sells it, what happens right now. On narrow screens the last one shrinks to its newest line.</summary>
public sealed partial class TradeController
{
    const float Gap = Space.Medium;
    const float ThingWidth = 380, NarrowThingWidth = 340, LogWidth = 300;
    const float PictureHeight = 262;

    /// <summary>Of the newest line, with two players.</summary>
    const float NarrowLogHeight = 96;

    /// <summary>From here on there is room for three columns.</summary>
    internal const float WideScreen = 1200;

    Rectangle thingColumn = null!;
    Rectangle saleColumn = null!;
    Rectangle logColumn = null!;
    Rectangle logLines = null!;
    SceneObject logTitle = null!;
    /// <summary>
    /// Starts at 0, so the first LateUpdate with a real width arranges the columns.
    /// </summary>
    float arrangedWidth;

    public static TradeController Add(SceneObject parent)
    {
        TradeController screen = parent.AddScreen(new TradeController());
        SceneObject item = screen.Owner;
        item.AddImage("Shade", Rectangle.Fill(), null, Colors.Shade.WithAlpha(0.88f));
        SceneObject head = item.AddElement("Head", Rectangle.At(Corner.TopLeft, Space.MenuLeft, 20, 700, 44));
        head.Add(new HorizontalLayout { Spacing = 14, Alignment = Corner.Left, Stretch = false });
        // The field keeps the CloseButton, which is put on the same object as the visible button.
        screen.backButton = head.AddButton("Back", Rectangle.Sized(44, Space.Control), new ButtonEx(), "", null, Icons.Back, hasClickSound: false).Owner.Add(new CloseButton());
        screen.titleText = head.AddText("Title", Rectangle.Fitted(), "", TextStyles.Screen);
        screen.thingColumn = AddColumn("Thing", Colors.Screen);
        screen.saleColumn = AddColumn("Offers", Colors.Screen);
        screen.logColumn = AddColumn("Log", null);
        screen.AddThing(screen.thingColumn.Owner);
        screen.AddSales(screen.saleColumn.Owner);
        screen.logTitle = screen.logColumn.Owner.AddText("Title", Rectangle.Along(Side.Top, 25, 18, Space.Tight), static () => LocalizedTerms.Marketplace.JustNow, TextStyles.Heading).Owner;
        screen.logLines = screen.logColumn.Owner.AddElement("Lines", Rectangle.Fill()).Require<Rectangle>();
        screen.logs = TradeLogsView.Add(screen.logLines.Owner);
        return screen;

        // Each column fills the whole screen until Arrange sets its offsets. The log passes no
        // colour and so gets no ground of its own, only the mask with round corners.
        Rectangle AddColumn(string name, Color? color)
        {
            SceneObject column = item.AddElement(name, Rectangle.Fill());
            column.Add(new Mask { Radius = Shapes.PanelRadius });
            if (color is { } ground)
                column.Add(new Image { Sprite = Shapes.Panel, Color = ground });
            return column.Require<Rectangle>();
        }
    }

    public override void LateUpdate(float seconds)
    {
        // An exact comparison is enough, as the field holds an unchanged copy of this very width.
        if (Owner.Require<Rectangle>().Width != arrangedWidth)
            Arrange();
        // Checked on each call and not in Arrange, because log lines can come while the width
        // stays the same.
        logTitle.Active = arrangedWidth >= WideScreen && logs.ShowsAny;
    }

    /// <summary>
    /// The columns are anchored to all edges of the screen, so their offsets are distances from
    /// these edges, and those that depend on the width must be worked out anew when it changes.
    /// </summary>
    void Arrange()
    {
        const float top = Space.MenuTop, bottom = 24, left = Space.MenuLeft;
        arrangedWidth = Owner.Require<Rectangle>().Width;
        bool isWide = arrangedWidth >= WideScreen;
        float thingWidth = isWide ? ThingWidth : NarrowThingWidth;
        float salesRight = Space.Screen + (isWide ? LogWidth + Gap : 0);
        // The distance from the right is what remains of the width, which makes this column
        // exactly as wide as thingWidth.
        Place(thingColumn, left, arrangedWidth - left - thingWidth, bottom);
        // On narrow screens the offers end above the strip of the log: 24 + 96 and the gap from
        // the bottom.
        Place(saleColumn, left + thingWidth + Gap, salesRight, isWide ? bottom : bottom + NarrowLogHeight + Gap);
        // The upper offset counts from the top of the parent, so the narrow strip subtracts the
        // parent's height. With a height of 800 it is 24 + 96 - 800 = -680, which puts the upper
        // edge 120 above the bottom and leaves a strip of 96.
        if (isWide)
            Place(logColumn, arrangedWidth - Space.Screen - LogWidth, Space.Screen, bottom);
        else
            (logColumn.OffsetMin, logColumn.OffsetMax) = (new(left + thingWidth + Gap, bottom), new(-Space.Screen, bottom + NarrowLogHeight - logColumn.Parent!.Height));
        // In the wide layout the lines start 64 below the top, clear of the title, which ends at
        // 18 + 25 = 43. The narrow one has no title and gives them the whole strip.
        logLines.OffsetMax = new(0, isWide ? -64 : 0);
        // Aligned to the bottom, lines that don't fit into the narrow strip stand out at its top,
        // where the mask of the column cuts them off.
        logLines.Owner.Require<VerticalLayout>().Alignment = isWide ? Corner.Top : Corner.Bottom;

        // Takes distances from the edges as positive numbers; those from the right and the top are
        // negated, since offsets at the upper right corner point inwards when negative.
        static void Place(Rectangle column, float fromLeft, float fromRight, float fromBottom) =>
            (column.OffsetMin, column.OffsetMax) = (new(fromLeft, fromBottom), new(-fromRight, -top));
    }

    /// <summary>
    /// The parts are stacked by fixed distances from the top, 16 apart: the picture ends at 262 + 4
    /// = 266, the buttons reach from 282 to 330, and the purchases begin at 346. Whoever changes
    /// one height has to move all that stands below it.
    /// </summary>
    void AddThing(SceneObject column)
    {
        const float margin = Space.Large;
        picture = column.AddThingView("Picture", Rectangle.Along(Side.Top, PictureHeight + 4), ThingWidth, PictureHeight);
        (picture.Picture!.Rectangle.AnchorMin, picture.Picture.Rectangle.AnchorMax) = (new(0, 0.12f), new(1, 0.92f));
        picture.Line!.Rectangle.Height = 4;
        SceneObject collection = picture.Owner.AddElement("Collection", Rectangle.At(Corner.BottomLeft, margin, 16, 300, 30));
        collection.Add(new HorizontalLayout { Spacing = Space.Small, Alignment = Corner.Left, Stretch = false });
        collectionImage = collection.AddImage("Emblem", Rectangle.Sized(30, 30));
        collectionNameText = collection.AddText("Name", Rectangle.Fitted(), "", TextStyles.Strong with { Size = 14 });

        SceneObject buttons = column.AddElement("Buttons", Rectangle.Along(Side.Top, 48, 282, margin));
        buttons.Add(new HorizontalLayout { Spacing = Space.Small });
        inspectButton = buttons.AddButton("Inspect", Rectangle.Sized(0, 0, grow: 1), static () => LocalizedTerms.Inventory.Inspect, null, Icons.Eye);
        sellButton = buttons.AddButton("Sell", Rectangle.Sized(0, 0, grow: 1), static () => LocalizedTerms.Marketplace.SellOwn, null, Icons.Market);
        purchases = TradePurchasesView.Add(column, Rectangle.Along(Side.Top, TradePurchasesView.Height, 346, margin));
        playerPurchase = PlayerPurchaseView.Add(column, Rectangle.Along(Side.Top, PlayerPurchaseView.Height, 484, margin));
    }

    /// <summary>
    /// Head and list are placed independently: the list starts 64 below the top, so the head, which
    /// starts at 12, has to end before that.
    /// </summary>
    void AddSales(SceneObject column)
    {
        SceneObject head = column.AddElement("Head", Rectangle.Along(Side.Top, Space.Control, 12, Space.Medium));
        head.Add(new HorizontalLayout { Padding = new Edges(Space.Tight, 0, 0, 0), Spacing = Space.Small, Alignment = Corner.Left, Stretch = false });
        // Takes all spare width, which pushes the toggle and the reload button to the right end.
        saleCountText = head.AddText("Count", Rectangle.Sized(0, 25, grow: 1), "", TextStyles.Heading);
        head.AddText("Own", Rectangle.Fitted(), static () => LocalizedTerms.Marketplace.OnlyOwn, TextStyles.Small);
        onlyOwn = head.AddToggle("Only own", Rectangle.Sized(42, 24), 24);
        reloadButton = head.AddButton("Reload", Rectangle.Sized(Space.Control, Space.Control), "", null, Icons.Refresh);
        column.AddList("List", Rectangle.Fill(new Edges(Space.Medium, 10, Space.Tight, 64)), sales, TradeSaleItemView.Add, Space.Tight, Icons.Market);
    }
}
