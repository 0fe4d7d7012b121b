using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Marketplace;

namespace Quorvane.Zandrove.Inventory;

/// <summary>What the player can spend, at the upper edge of the screen, with the ways to more.</summary>
public sealed class BalanceView : View
{
    (decimal Coins, decimal Gold)? shown;

    public required Text Coins { get; init; }

    public required Text Gold { get; init; }

    public required Button MoreCoins { get; init; }

    public required Button MoreGold { get; init; }

    /// <summary>A new number comes at once, with one little jump. Whatever was paid for, it is heard here.</summary>
    public void ShowBalance(decimal coins, decimal gold)
    {
        if (shown is { } before && (coins < before.Coins || gold < before.Gold))
            AudioManager.Instance.PlayBuy();
        Show(Coins, coins, shown?.Coins);
        Show(Gold, gold, shown?.Gold);
        shown = (coins, gold);
    }

    static void Show(Text number, decimal amount, decimal? before)
    {
        number.Value = PriceText.FormatWhole(amount);
        if (before is { } known && known != amount)
            number.Owner.GetOrAdd<Pulse>().Scale(1.25f, 1, Motion.Announce, Motion.Pop);
    }
}
