/*
 * A cell of the market's list that remembers the count and price it last showed. Bind fills it for
 * a thing without any sign of change, while Refresh compares the new summary with the remembered
 * one and animates what differs. Both end in SetCount, which reads the price field, so the price
 * must be stored before it is called.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>A kind of thing in the market's list: how many are for sale, and for how much.</summary>
public sealed class TradeItemView : InventoryItemView
{
    static readonly Icon Triangle = new("M12 3L23 21H1Z");

    int count;
    decimal price;

    public Image? Arrow { get; set; }

    public PriceView? Price { get; set; }

    public static TradeItemView Add(SceneObject grid)
    {
        TradeItemView view = grid.AddThing("Thing", Rectangle.Sized(0, 0), new TradeItemView());
        view.Arrow = view.NameLine!.AddImage("Arrow", Rectangle.Sized(12, 12), Triangle);
        view.Price = view.AddPriceOfThing();
        return view;
    }

    /// <summary>
    /// The cell may have shown another thing before, so the arrow is hidden: its old price says
    /// nothing about this one.
    /// </summary>
    public void Bind(MarketItemSummary item)
    {
        SetDefinition(item.Definition);
        Arrow!.Owner.Active = false;
        price = item.SalePrice;
        SetCount(item.SaleCount);
    }

    /// <summary>Something has happened to it: the price shows which way it went.</summary>
    public void Refresh(MarketItemSummary item)
    {
        SetDefinition(item.Definition);
        if (item.SaleCount != count)
            NoteText!.Owner.GetOrAdd<Pulse>().Fade(0, 1, Motion.Announce, Motion.Arrive);
        // Compared before price is overwritten. From 5 to 6 the arrow points up; from 6 to 5 it is
        // turned by 180 degrees.
        bool isDearer = item.SalePrice > price, hasChanged = item.SalePrice != price;
        price = item.SalePrice;
        SetCount(item.SaleCount);
        // With no sales left, SetCount has hidden the arrow, and it must stay hidden.
        if (!hasChanged || count == 0)
            return;
        Arrow!.Owner.Active = true;
        Arrow.Rectangle.Rotation = isDearer ? 0 : 180;
        Arrow.Color = isDearer ? Colors.Text : Colors.TextSoft;
        Arrow.Owner.GetOrAdd<Pulse>().Scale(0, 1, Motion.Announce, Motion.Pop);
    }

    void SetCount(int newCount)
    {
        // With none for sale, the picture is half transparent, and price and arrow are hidden.
        count = newCount;
        NoteText!.Value = count > 0 ? LocalizedTerms.Marketplace.SaleCount.With(count) : LocalizedTerms.Marketplace.NobodySells;
        Picture!.Color = Color.White.WithAlpha(count > 0 ? 1 : 0.5f);
        Price!.SetVisible(count > 0);
        if (count > 0)
            Price.ShowPrice(price);
        else
            Arrow!.Owner.Active = false;
    }
}
