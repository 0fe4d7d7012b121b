using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Marketplace;

namespace Quorvane.Zandrove.Inventory;

/// <summary>A coin or a bar of gold, and how much of it. See <see cref="Kit.Parts.AddMoney"/>.</summary>
public sealed class PriceView : View
{
    public Image? Sign { get; set; }

    public Text? Amount { get; set; }

    public void Show(decimal amount, CurrencyType currency) => Show(PriceText.FormatWhole(amount), currency);

    /// <summary>With two places, as on the market.</summary>
    public void ShowPrice(decimal price, CurrencyType currency = CurrencyType.Gold) => Show(PriceText.Format(price), currency);

    void Show(string amount, CurrencyType currency)
    {
        Amount!.Value = amount;
        Sign!.Sprite = SignOf(currency);
        Show();
    }

    public static Sprite SignOf(CurrencyType currency) =>
        Assets.Load<PictureSprite>(currency == CurrencyType.Gold ? "pictures/interface/gold.png" : "pictures/interface/coin.png");
}
