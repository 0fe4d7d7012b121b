/*
 * Shows packs of gold and, below them, either buttons for the configured web pages or a hint on
 * earning gold. Add makes a card for each entry of Packs and both versions of the lower row;
 * OnShow chooses between them by the settings at that moment. A click on a pack only brings up an
 * alert and changes no balance. ShowMissing works through missingGold, which OnShow hands to
 * MissingMoney and OnHide clears.
 */
using System.Collections.Immutable;
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Menu;

namespace Quorvane.Zandrove.Inventory;

/// <summary>
/// Packs of gold. This version sells none: without a web page that does, they have no price, and the player reads how else gold is earned.
/// </summary>
public sealed class GoldCurrencyController : DialogScreen<GoldCurrencyController>
{
    const float Width = 920, Height = 456;

    /// <summary>
    /// The amount also makes the picture's name, such as "gold500", so a new pack needs a picture
    /// to match. The price is plain text and isn't used for reckoning.
    /// </summary>
    static readonly ImmutableArray<(int Gold, string Price)> Packs = [(100, "€ 0.99"), (500, "€ 3.99"), (1000, "€ 6.99"), (3000, "€ 17.99")];

    readonly List<Button> packs = [];
    /// <summary>
    /// Kept apart from the cards, since OnShow hides the prices while the packs stay.
    /// </summary>
    readonly List<Text> prices = [];
    SceneObject earning = null!;
    ButtonEx goldPage = null!;
    ButtonEx channelPage = null!;
    MissingMoney missing = null!;
    decimal missingGold;

    public static GoldCurrencyController Add(SceneObject parent)
    {
        var screen = new GoldCurrencyController();
        DialogFrame frame = AddFrame(parent, screen, Width, Height);
        SceneObject content = frame.Content;
        screen.missing = new MissingMoney(content.AddMoneyTitle(static () => LocalizedTerms.Inventory.Gold), CurrencyType.Gold);
        SceneObject row = content.AddElement("Packs", Rectangle.Along(Side.Top, 264, 66));
        row.Add(new HorizontalLayout { Spacing = Space.Medium });
        foreach (var (gold, price) in Packs)
            screen.AddPack(row, gold, price);

        SceneObject pages = content.AddElement("Pages", Rectangle.Along(Side.Top, 48, 354));
        pages.Add(new HorizontalLayout { Spacing = 10 });
        screen.goldPage = AddPage(static () => LocalizedTerms.Inventory.GoldPage, Icons.Globe, static () => VornSettings.Instance.GoldPage);
        screen.channelPage = AddPage(static () => LocalizedTerms.Inventory.Channel, Icons.Message, static () => VornSettings.Instance.ChannelPage);
        // Lies at the same place as the page buttons, so the two must not be visible together.
        screen.earning = content.AddElement("Earning", Rectangle.Along(Side.Top, 48, 354));
        screen.earning.Add(new HorizontalLayout { Spacing = Space.Large, Alignment = Corner.Left, Stretch = false });
        screen.earning.AddText("Text", Rectangle.Sized(0, 44, grow: 1), static () => LocalizedTerms.Inventory.EarnGold, TextStyles.Body, Colors.TextCalm, Corner.Left).Wrap = true;
        screen.earning.AddFittedButton("Items", static () => LocalizedTerms.Inventory.OwnItems, ButtonLook.Normal, Icons.Inventory, height: 48).Clicked += () => screen.OpenItems().Forget();
        return screen;

        ButtonEx AddPage(Func<string> caption, Icon icon, Func<string> address)
        {
            ButtonEx button = pages.AddFittedButton("Page", caption, ButtonLook.Normal, icon, height: 48);
            // The address is asked for at the click and not when the button is built, so it is the
            // one set at that time.
            button.Clicked += () => WebPages.Open(address());
            return button;
        }
    }

    public override void Init()
    {
        base.Init();
        // Add has filled the list by now; a pack added after Init would get no handler.
        foreach (Button pack in packs)
            pack.Clicked += static () => Dialogs.ShowAlert(LocalizedTerms.Inventory.PackTitle, LocalizedTerms.Inventory.PackText);
    }

    /// <summary>Opens the packs and says how much is missing.</summary>
    public void ShowMissing(decimal missing)
    {
        // Must precede Open, as OnShow takes the amount from this field.
        missingGold = missing;
        Open();
    }

    protected override void OnShow()
    {
        // A game without web pages doesn't speak of them.
        goldPage.Owner.Active = VornSettings.Instance.GoldPage.Length > 0;
        channelPage.Owner.Active = VornSettings.Instance.ChannelPage.Length > 0;
        // The hint appears only if both addresses are empty. With a channel page alone, its button
        // shows, while hint and prices stay hidden.
        earning.Active = !goldPage.Owner.Active && !channelPage.Owner.Active;
        foreach (Text price in prices)
            price.Owner.Active = goldPage.Owner.Active;
        missing.Begin(missingGold);
    }

    protected override void OnHide()
    {
        missing.End();
        // Otherwise a later opening from the balance would repeat the old shortage.
        missingGold = 0;
    }

    async Task OpenItems()
    {
        Close();
        // The tab is changed only after the menu reports that the inventory did open; if either
        // screen doesn't exist, only the dialog closes.
        if (MainController.Instance is { } menu && InventoryController.Instance is { } inventory && await menu.Open(inventory))
            inventory.ShowOwnedTab();
    }

    void AddPack(SceneObject row, int gold, string price)
    {
        const float width = 205, height = 264;
        SceneObject pack = row.AddMoneyCard($"{gold}", Rectangle.Sized(0, 0, grow: 1), width, height, new(-0.3f, 0.02f), new(1.3f, 1.18f));
        Image picture = pack.AddImage("Picture", Rectangle.At(Corner.Top, 0, 8, 176, 176), ThingsParts.MoneyPicture($"gold{gold}"));
        picture.KeepProportions = true;
        pack.AddText("Gold", Rectangle.Along(Side.Top, 40, 180), "", TextStyles.Name, null, Corner.Center).Write(gold);
        // Remembered for OnShow, which shows the prices only when there is a gold page.
        prices.Add(pack.AddText("Price", Rectangle.Along(Side.Bottom, 20, 14), price, TextStyles.Strong, Colors.TextCalm, Corner.Center));
        Image edge = pack.AddImage("Edge", Rectangle.Fill(), new RoundedShape(Shapes.PanelRadius, outline: 3), Colors.Text);
        packs.Add(pack.Add(new CardButton { Colors = ThingsParts.PosterStates(183), Edge = edge, Picture = picture.Rectangle, Zoom = 1.04f }));
        pack.Add(new ButtonClickPlay());
    }
}
