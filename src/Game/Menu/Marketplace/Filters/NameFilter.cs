using Quorvane.Vorn;
using Quorvane.Zandrove.Inventory;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>A part of the name, as it is shown or as all others call the thing. Capitals count as small letters.</summary>
public sealed class NameFilter(string text) : IMarketplaceFilter
{
    public string Text => text;

    public string Caption => $"“{text}”";

    public bool Matches(InventoryItemDefinition thing) =>
        thing.ShownName().Contains(text, StringComparison.CurrentCultureIgnoreCase) || thing.Name.Contains(text, StringComparison.CurrentCultureIgnoreCase);
}
