/*
 * Lets the player exchange gold for coins at the fixed rate in InventoryManager.CoinsForGold. It
 * opens either plainly or through ShowMissing, which leaves an amount in missingCoins for OnShow
 * to pass to MissingMoney. A click on the main button runs Exchange: it sends a player with too
 * little gold to the gold dialog, and otherwise exchanges once and closes if no coins are lacking
 * any more.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Inventory;

/// <summary>Coins for gold.</summary>
public sealed class CoinCurrencyController : DialogScreen<CoinCurrencyController>, IVideoAdsListener
{
    const float Width = 560, Height = 392;

    MissingMoney missing = null!;
    Text gold = null!;
    Text coins = null!;
    ButtonEx exchange = null!;
    /// <summary>
    /// Carries the amount from ShowMissing to OnShow; 0 means that the dialog was opened without a
    /// shortage.
    /// </summary>
    decimal missingCoins;

    protected override ButtonEx Main => exchange;

    public static CoinCurrencyController Add(SceneObject parent)
    {
        var screen = new CoinCurrencyController();
        SceneObject content = AddFrame(parent, screen, Width, Height).Content;
        screen.missing = new MissingMoney(content.AddMoneyTitle(static () => LocalizedTerms.Inventory.Coins), CurrencyType.Coins);

        const float cardWidth = 496, cardHeight = 196;
        SceneObject card = content.AddMoneyCard("Exchange", Rectangle.At(Corner.Top, 0, 66, cardWidth, cardHeight), cardWidth, cardHeight, new(0.5f, -0.7f), new(1.1f, 1.7f));
        card.Require<Image>().Color = Colors.Money;
        screen.gold = AddSide("Gold", -124, "gold100");
        screen.coins = AddSide("Coins", 124, "coins100");
        card.AddImage("Arrow", Rectangle.At(Corner.Center, 0, 0, 40, 40), Icons.Right, Colors.Text);
        screen.exchange = content.AddAnswers(static () => LocalizedTerms.Inventory.Exchange, screen.Leave);
        return screen;

        Text AddSide(string name, float x, string picture)
        {
            SceneObject side = card.AddElement(name, Rectangle.At(Corner.Center, x, 0, 200, cardHeight));
            side.AddImage("Picture", Rectangle.At(Corner.Top, 0, 18, 136, 136), ThingsParts.MoneyPicture(picture)).KeepProportions = true;
            return side.AddText("Amount", Rectangle.At(Corner.Bottom, 0, 22, 200, 38), "", TextStyles.Name with { Size = 30 }, null, Corner.Center);
        }
    }

    public override void Init()
    {
        base.Init();
        exchange.Clicked += () => Exchange().Forget();
        VideoAdsManager.Instance.AddListener(this);   // from here on one is loaded, which takes its time
    }

    /// <summary>Opens the exchange and says how much is missing.</summary>
    public void ShowMissing(decimal missing)
    {
        // Set before opening, because OnShow reads it.
        missingCoins = missing;
        Open();
    }

    protected override void OnShow()
    {
        gold.Write(InventoryManager.CoinsForGold.Gold);
        coins.Write(InventoryManager.CoinsForGold.Coins);
        missing.Begin(missingCoins);
    }

    protected override void OnHide()
    {
        missing.End();
        // Cleared so that the next plain opening doesn't tell of an old shortage.
        missingCoins = 0;
    }

    /// <summary>Whoever needs more coins than one exchange brings goes on with the next.</summary>
    async Task Exchange()
    {
        // If an exchange costs 100 gold and the player has 40, the gold dialog is asked for the
        // missing 60 and no exchange starts.
        decimal missingGold = InventoryManager.CoinsForGold.Gold - InventoryManager.Instance.GetBalance(CurrencyType.Gold);
        if (missingGold > 0)
        {
            GoldCurrencyController.Instance?.ShowMissing(missingGold);
            return;
        }

        // The task is kept so that its own success, and not just the end of the wait, decides
        // about closing.
        Task exchanging = InventoryManager.Instance.ExchangeGoldForCoins();
        await UiTaskRunner.RunWithProgress(exchanging);
        // With 20 coins and 250 missing, the target is 270: an exchange that brings 100 leaves the
        // dialog open at 120. Without a shortage the target is 0, and one success closes it.
        if (this.Exists() && exchanging.IsCompletedSuccessfully && !missing.IsShort)
            Close();
    }
}
