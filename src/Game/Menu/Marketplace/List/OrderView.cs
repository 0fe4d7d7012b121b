/*
 * Holds the chosen order of the list and two buttons that change it. A click reaches Choose, which
 * stores the order, resets the other button and then calls Changed, so whoever listens can read
 * Type and Direction at once.
 */
using Quorvane.Engine;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>By what the market's list is sorted, and which way round.</summary>
public sealed class OrderView
{
    readonly OrderButtonView bySkinValue;
    readonly OrderButtonView byPrice;

    public OrderView(SceneObject bar)
    {
        bySkinValue = OrderButtonView.Add(bar, "By rarity", static () => LocalizedTerms.Marketplace.ByRarity);
        byPrice = OrderButtonView.Add(bar, "By price", static () => LocalizedTerms.Marketplace.ByPrice);
        bySkinValue.Clicked = direction => Choose(OrderType.SkinValue, direction, byPrice);
        byPrice.Clicked = direction => Choose(OrderType.Price, direction, bySkinValue);
    }

    /// <summary>
    /// Stays None until a button is clicked; no click leads back to None.
    /// </summary>
    public OrderType Type { get; private set; }

    public OrderDirection Direction { get; private set; }

    public Action? Changed { get; set; }

    void Choose(OrderType type, OrderDirection direction, OrderButtonView other)
    {
        (Type, Direction) = (type, direction);
        // At most one button looks selected.
        other.SetState(false, OrderDirection.Desc);
        Changed?.Invoke();
    }
}
