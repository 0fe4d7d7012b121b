using System.Collections.Immutable;
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Inventory;

/// <summary>Packs of gold. This version sells none, and says so: gold comes with codes and through the market.</summary>
public sealed class GoldCurrencyController : DialogScreen<GoldCurrencyController>
{
    const float Width = 920, Height = 456, PagesHeight = 72;

    static readonly ImmutableArray<(int Gold, string Price)> Packs = [(100, "€ 0.99"), (500, "€ 3.99"), (1000, "€ 6.99"), (3000, "€ 17.99")];

    readonly List<Button> packs = [];
    Rectangle panel = null!;
    ButtonEx goldPage = null!;
    ButtonEx channelPage = null!;
    MissingMoney missing = null!;
    decimal missingGold;

    public static GoldCurrencyController Add(SceneObject parent)
    {
        var screen = new GoldCurrencyController();
        DialogFrame frame = AddFrame(parent, screen, Width, Height);
        screen.panel = frame.Panel.Get<Rectangle>()!;
        SceneObject content = frame.Content;
        screen.missing = new MissingMoney(content.AddMoneyTitle(static () => LocalizedTerms.Inventory.Gold), CurrencyType.Gold);
        SceneObject row = content.AddElement("Packs", Rectangle.Along(Side.Top, 264, 66));
        row.Add(new HorizontalLayout { Spacing = Space.Medium });
        foreach (var (gold, price) in Packs)
            screen.packs.Add(AddPack(row, gold, price));

        SceneObject pages = content.AddElement("Pages", Rectangle.Along(Side.Top, 48, 354));
        pages.Add(new HorizontalLayout { Spacing = 10 });
        screen.goldPage = AddPage(static () => LocalizedTerms.Inventory.GoldPage, Icons.Globe, static () => VornSettings.Instance.GoldPage);
        screen.channelPage = AddPage(static () => LocalizedTerms.Inventory.Channel, Icons.Message, static () => VornSettings.Instance.ChannelPage);
        return screen;

        ButtonEx AddPage(Func<string> caption, Icon icon, Func<string> address)
        {
            ButtonEx button = pages.AddFittedButton("Page", caption, ButtonLook.Normal, icon, height: 48);
            button.Clicked += () => WebPages.Open(address());
            return button;
        }
    }

    public override void Init()
    {
        base.Init();
        foreach (Button pack in packs)
            pack.Clicked += static () => Dialogs.ShowAlert(LocalizedTerms.Inventory.PackTitle, LocalizedTerms.Inventory.PackText);
    }

    /// <summary>Opens the packs and says how much is missing.</summary>
    public void ShowMissing(decimal missing)
    {
        missingGold = missing;
        Open();
    }

    protected override void OnShow()
    {
        // A game without web pages doesn't speak of them.
        goldPage.Owner.Active = VornSettings.Instance.GoldPage.Length > 0;
        channelPage.Owner.Active = VornSettings.Instance.ChannelPage.Length > 0;
        panel.Height = goldPage.Owner.Active || channelPage.Owner.Active ? Height : Height - PagesHeight;
        missing.Begin(missingGold);
    }

    protected override void OnHide()
    {
        missing.End();
        missingGold = 0;
    }

    static CardButton AddPack(SceneObject row, int gold, string price)
    {
        const float width = 205, height = 264;
        SceneObject pack = row.AddMoneyCard($"{gold}", Rectangle.Sized(0, 0, grow: 1), width, height, new(-0.3f, 0.02f), new(1.3f, 1.18f));
        Image picture = pack.AddImage("Picture", Rectangle.At(Corner.Top, 0, 8, 176, 176), ThingsParts.MoneyPicture($"gold{gold}"));
        picture.KeepProportions = true;
        pack.AddText("Gold", Rectangle.Along(Side.Top, 40, 180), "", TextStyles.Name, null, Corner.Center).Write(gold);
        pack.AddText("Price", Rectangle.Along(Side.Bottom, 20, 14), price, TextStyles.Strong, Colors.TextCalm, Corner.Center);
        Image edge = pack.AddImage("Edge", Rectangle.Fill(), new RoundedShape(Shapes.PanelRadius, outline: 3), Colors.Text);
        CardButton button = pack.Add(new CardButton { Colors = ThingsParts.PosterStates(183), Edge = edge, Picture = picture.Rectangle, Zoom = 1.04f });
        pack.Add(new ButtonClickPlay());
        return button;
    }
}
