using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Kit;

/// <summary>What players own, and what it costs.</summary>
public static partial class Parts
{
    const float ThingTextHeight = 62;

    /// <summary>The soft light behind a thing. It takes any colour.</summary>
    public static Sprite Glow => Assets.Load<PictureSprite>("pictures/interface/glow.png");

    /// <summary>The cell of a thing, in its look. Grids copy it: see <see cref="AddSlides"/>.</summary>
    /// <param name="view">The class of the screen, which may show more.</param>
    public static T AddThing<T>(this SceneObject parent, string name, Rectangle place, T view)
        where T : InventoryItemView
    {
        SceneObject item = parent.AddElement(name, place);
        item.Add(new Mask { Radius = Shapes.PanelRadius });
        item.Add(new Image { Sprite = Shapes.Panel, Color = Colors.CardPointed });

        SceneObject top = item.AddElement("Top", Rectangle.Fill(new Edges(0, ThingTextHeight, 0, 0)));
        top.Add(new Mask());
        view.Glow = top.AddImage("Glow", Rectangle.Between(new(-0.35f, -0.6f), new(1.35f, 1.28f)), Glow);
        view.Picture = top.AddImage("Picture", Rectangle.Fill(new Edges(7, 2, 7, 6)));
        view.Picture.KeepProportions = true;
        view.Progress = top.AddProgress(Rectangle.Fill());
        view.Line = item.AddImage("Line", Rectangle.Along(Side.Bottom, 3, ThingTextHeight - 3));

        SceneObject kindLine = item.AddElement("Kind line", Rectangle.Along(Side.Bottom, 16, 36, 0));
        kindLine.Get<Rectangle>()!.SizeDelta = new(-22, 16);
        kindLine.Add(new HorizontalLayout { Spacing = 6 });
        view.KindText = kindLine.AddText("Kind", Rectangle.Sized(0, 0, grow: 1), "", TextStyles.Caption with { Weight = FontWeight.Medium }, Colors.TextSoft);
        view.KindText.Overflow = TextOverflow.Dots;
        view.NoteText = kindLine.AddText("Note", new Rectangle { FitWidth = true, SizeDelta = default }, "", TextStyles.Caption with { Weight = FontWeight.Medium }, Colors.TextSoft, Corner.Right);

        view.NameLine = item.AddElement("Name line", Rectangle.Along(Side.Bottom, 20, 16, 0));
        view.NameLine.Get<Rectangle>()!.SizeDelta = new(-22, 20);
        view.NameLine.Add(new HorizontalLayout { Spacing = 6 });
        view.NameText = view.NameLine.AddText("Name", Rectangle.Sized(0, 0, grow: 1), "", TextStyles.Strong);
        view.NameText.Overflow = TextOverflow.Dots;

        Image pointed = item.AddImage("Pointed", Rectangle.Fill(), CardEdge, Colors.Text.WithAlpha(0.85f));
        view.EquippedMarker = item.AddChosenMark("Equipped");
        view.NewMarker = item.AddCornerTag("New", Corner.TopLeft, 0, 26, Colors.Text);
        view.NewMarker.Get<Rectangle>()!.FitWidth = true;
        view.NewMarker.Add(new HorizontalLayout { Padding = new Edges(10 + Shapes.PanelRadius, 0, 10, Shapes.PanelRadius), Alignment = Corner.Center });
        view.NewMarker.AddText("Text", Rectangle.Fitted(), static () => LocalizedTerms.Inventory.New, TextStyles.Caption with { Weight = FontWeight.Bold }, Colors.OnText, Corner.Center);
        view.EquippedMarker.Active = view.NewMarker.Active = false;

        view.Card = item.Add(new CardButton { Colors = ButtonLook.CardStates, Edge = pointed, Light = view.Glow, Picture = view.Picture.Rectangle });
        return item.Add(view);
    }

    /// <summary>Marks a card as the player's choice: a yellow edge, and a check in its upper right corner. The card has a <see cref="Mask"/>.</summary>
    /// <param name="size">Of the corner.</param>
    /// <param name="edge">Width of the line; 0 for the corner alone.</param>
    public static SceneObject AddChosenMark(this SceneObject card, string name, float size = 30, float edge = 2)
    {
        const float cornerHeight = 0.94f, check = 0.6f;
        SceneObject mark = card.AddElement(name, Rectangle.Fill());
        if (edge > 0)
            mark.AddImage("Edge", Rectangle.Fill(), new RoundedShape(Shapes.PanelRadius, edge), Colors.Accent);
        const float toVisibleMiddle = -Shapes.PanelRadius / 2;
        mark.AddCornerTag("Corner", Corner.TopRight, size, size * cornerHeight, Colors.Accent)
            .AddImage("Check", Rectangle.At(Corner.Center, toVisibleMiddle, toVisibleMiddle, size * check, size * check), Icons.Check, Colors.OnAccent);
        return mark;
    }

    /// <summary>The edge of a card that is pointed at.</summary>
    static RoundedShape CardEdge { get; } = new(Shapes.PanelRadius, outline: 2);

    /// <summary>An amount with its sign before it, as wide as both.</summary>
    /// <param name="size">Of the letters.</param>
    public static PriceView AddMoney(this SceneObject parent, string name, Rectangle place, float size = 15, FontWeight weight = FontWeight.SemiBold)
    {
        SceneObject item = parent.AddElement(name, place);
        place.FitWidth = true;
        item.Add(new HorizontalLayout { Spacing = size > 18 ? Space.Small : 6, Alignment = Corner.Left, Stretch = false });
        float signSize = MathF.Round(size * 1.3f);
        Image sign = item.AddImage("Sign", Rectangle.Sized(signSize, signSize));
        sign.KeepProportions = true;
        Text amount = item.AddText("Amount", Rectangle.Fitted(), "", new TextStyle(size, weight, 1.2f, 0, EvenDigits: true));
        return item.Add(new PriceView { Sign = sign, Amount = amount });
    }

    /// <summary>What keeps the player from going on, on red ground: "You need 85 more".</summary>
    public static Text AddShortage(this SceneObject parent, string name, Rectangle place, string text = "")
    {
        (place.FitHeight, place.Height) = (false, 36);
        SceneObject plate = parent.AddPlate(name, place, Colors.Danger, new Edges(Space.Medium, 0), Space.Small);
        plate.AddImage("Icon", Rectangle.Sized(18, 18), Icons.Warning, Colors.Text);
        return plate.AddText("Text", Rectangle.Fitted(), text, TextStyles.Strong);
    }

    /// <summary>Coins and gold at the upper right corner of the screen. There is one, which the menu makes.</summary>
    public static BalanceView AddBalance(this SceneObject parent, string name = "Balance")
    {
        SceneObject dock = parent.AddDock(name, Corner.TopRight, Space.Screen, 48);
        (Text coins, Button moreCoins) = dock.AddBalanceField("Coins", CurrencyType.Coins);
        (Text gold, Button moreGold) = dock.AddBalanceField("Gold", CurrencyType.Gold);
        return dock.Add(new BalanceView { Coins = coins, Gold = gold, MoreCoins = moreCoins, MoreGold = moreGold });
    }

    static (Text Amount, Button More) AddBalanceField(this SceneObject dock, string name, CurrencyType currency)
    {
        SceneObject field = dock.AddElement(name, new Rectangle { FitWidth = true });
        field.Add(new HorizontalLayout { Padding = new Edges(14, 0, Space.Small, 0), Spacing = Space.Small, Alignment = Corner.Left, Stretch = false });
        Image sign = field.AddImage("Sign", Rectangle.Sized(24, 24), PriceView.SignOf(currency));
        sign.KeepProportions = true;
        Text amount = field.AddText("Amount", Rectangle.Fitted(), "", TextStyles.Row);
        ButtonEx more = field.AddButton("More", Rectangle.Sized(28, 28), "", ButtonLook.Normal, Icons.Plus);
        return (amount, more);
    }

    /// <summary>A mark that fills a corner of a card, whose mask cuts it.</summary>
    internal static SceneObject AddCornerTag(this SceneObject card, string name, Corner corner, float width, float height, Color color)
    {
        const float hidden = Shapes.PanelRadius;
        return card.AddImage(name, Rectangle.At(corner, -hidden, -hidden, width + hidden, height + hidden), Shapes.Panel, color).Owner;
    }
}
