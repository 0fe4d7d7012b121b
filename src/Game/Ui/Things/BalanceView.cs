using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Marketplace;

namespace Quorvane.Zandrove.Inventory;

/// <summary>What the player can spend, at the upper edge of the screen, with the ways to more.</summary>
public sealed class BalanceView : View
{
    public required Text Coins { get; init; }

    public required Text Gold { get; init; }

    public required Button MoreCoins { get; init; }

    public required Button MoreGold { get; init; }

    /// <summary>A new number comes at once, with one little jump.</summary>
    public void ShowBalance(decimal coins, decimal gold)
    {
        Show(Coins, coins);
        Show(Gold, gold);
    }

    static void Show(Text number, decimal amount)
    {
        string text = PriceText.FormatWhole(amount);
        if (number.Value == text)
            return;
        if (number.Value.Length > 0)
            number.Owner.GetOrAdd<Pulse>().Scale(1.25f, 1, Motion.Announce, Motion.Pop);
        number.Value = text;
    }
}
