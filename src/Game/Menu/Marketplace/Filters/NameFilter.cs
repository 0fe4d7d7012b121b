using Quorvane.Vorn;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>A part of the name. Capitals count as small letters.</summary>
public sealed class NameFilter(string text) : IMarketplaceFilter
{
    public string Text => text;

    public string Caption => $"“{text}”";

    public bool Matches(InventoryItemDefinition thing) => thing.Name.Contains(text, StringComparison.CurrentCultureIgnoreCase);
}
