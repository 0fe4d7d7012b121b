/*
 * Asks how many of a shop item to buy, shows the price and any shortage, and makes the purchase.
 * Show stores the definition and opens the dialog, and OnShow fills it. From then on each change
 * of the number or the balance runs Refresh. Buy either sends the player to get the missing
 * currency or waits for the purchase and then moves to the owned items.
 */
using System.Globalization;
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Marketplace;

namespace Quorvane.Zandrove.Inventory;

/// <summary>How many cases, and for how much.</summary>
public sealed class BuyCaseController : DialogScreen<BuyCaseController>
{
    const float Width = 760, Height = 336, ThingWidth = 320;
    const int MostAtOnce = 10;

    readonly IntSlider count = new();
    ThingView thing = null!;
    Text kind = null!;
    Text title = null!;
    PriceView price = null!;
    Text shortage = null!;
    ButtonEx buy = null!;
    /// <summary>
    /// Set by Show before opening and cleared in OnHide, so it is null whenever nothing is for
    /// sale.
    /// </summary>
    InventoryItemDefinition? sold;

    protected override ButtonEx Main => buy;

    /// <summary>Also while it is still being written: nobody shall pay another price than the one they see.</summary>
    int Count => int.TryParse(count.NumText!.Value, NumberStyles.None, CultureInfo.InvariantCulture, out int written) ? Math.Clamp(written, 1, MostAtOnce) : count.Value;

    public static BuyCaseController Add(SceneObject parent)
    {
        var screen = new BuyCaseController();
        DialogFrame frame = AddFrame(parent, screen, Width, Height, ThingWidth);
        screen.thing = frame.Thing!;
        screen.thing.UseWholePlace();
        SceneObject content = frame.Content;
        screen.kind = content.AddText("Kind", Rectangle.Along(Side.Top, 20, 2), "", TextStyles.Strong, Colors.TextSoft);
        screen.title = content.AddText("Name", Rectangle.Along(Side.Top, 42, 22), "", TextStyles.Name with { Size = 36 });
        content.AddNumberSlider("Count", Rectangle.Along(Side.Top, 48, 86), screen.count, 1, MostAtOnce);
        screen.count.NumText!.Content!.Style = TextStyles.Heading with { Weight = FontWeight.Bold, EvenDigits = true };
        SceneObject cost = content.AddElement("Cost", Rectangle.Along(Side.Top, 52, 152));
        screen.price = cost.AddMoney("Price", Rectangle.At(Corner.Left, 0, 0, 0, 52), 34, FontWeight.SemiBold);
        screen.shortage = cost.AddShortage("Short", Rectangle.At(Corner.Right, 0, 0, 0, 36));
        screen.buy = content.AddAnswers(static () => LocalizedTerms.Inventory.Buy, screen.Leave, below: -4);
        return screen;
    }

    public override void Init()
    {
        base.Init();
        // Listens to the text and not to the slider, so the price follows each typed digit.
        count.NumText!.Changed += _ => Refresh();
        buy.Clicked += () => Buy().Forget();
    }

    public void Show(InventoryItemDefinition definition)
    {
        ArgumentNullException.ThrowIfNull(definition);
        sold = definition;
        Open();
    }

    protected override void OnShow()
    {
        InventoryItemDefinition ware = sold ?? throw new InvalidOperationException("Say with Show what is for sale.");
        (kind.Value, title.Value) = ItemNames.Split(ware);
        thing.Show(ItemLook.FindLargePicture(ware), ware.GetColor());
        thing.Ground!.Color = ware.GetColor().Wide(0.56f);
        InventoryManager.Instance.BalanceChanged.Add(Refresh);
        count.Value = 1;
        // Called outright, since setting the count to 1 needn't change a text that already says
        // so.
        Refresh();
    }

    protected override void OnHide()
    {
        // Asked first, so that hiding the dialog doesn't reach for a manager that isn't there.
        if (InventoryManager.IsCreated)
            InventoryManager.Instance.BalanceChanged.Remove(Refresh);
        sold = null;
    }

    void Refresh()
    {
        // The number's text can change while the dialog is closed, and then there is nothing to
        // price.
        if (sold == null)
            return;
        // Count takes the typed number, held between 1 and 10: "25" is priced as 10 and "0" as 1.
        // An empty field or "-3" doesn't parse, and the slider's value is used.
        price.Show(InventoryManager.GetPrice(sold, Count), InventoryManager.GetPriceCurrency(sold));
        decimal missing = InventoryManager.Instance.GetMissing(sold, Count);
        // The parent is switched, so everything around the text goes with it when nothing is
        // missing.
        shortage.Owner.Parent!.Active = missing > 0;
        shortage.Value = LocalizedTerms.Inventory.NotEnoughFunds.With(PriceText.FormatWhole(missing));
    }

    /// <summary>Whoever has too little money is led to more of it, and comes back here.</summary>
    async Task Buy()
    {
        InventoryItemDefinition bought = sold!;
        // Worked out anew at the click, from the same Count that the price was shown for.
        decimal missing = InventoryManager.Instance.GetMissing(bought, Count);
        if (missing > 0 && InventoryManager.GetPriceCurrency(bought) == CurrencyType.Gold)
        {
            GoldCurrencyController.Instance?.ShowMissing(missing);
            return;
        }

        // Any currency but gold ends up here and is treated as coins.
        if (missing > 0)
        {
            CoinCurrencyController.Instance?.ShowMissing(missing);
            return;
        }

        // Kept in a variable because its own outcome is read after the wait, apart from the
        // progress display.
        Task buying = InventoryManager.Instance.BuyItems(bought, Count);
        await UiTaskRunner.RunWithProgress(buying);
        // The dialog may have been destroyed during the wait, so that is checked before anything
        // on it is touched. Only a purchase that succeeded closes it.
        if (!this.Exists() || !buying.IsCompletedSuccessfully)
            return;   // refused: the player can try again

        Close();
        InventoryController.Instance?.ShowOwnedTab();
    }
}
