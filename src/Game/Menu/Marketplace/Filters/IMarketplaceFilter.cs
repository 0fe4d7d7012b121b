using Quorvane.Engine;
using Quorvane.Vorn;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>
/// Narrows the market's list down. Of one kind of filter, a thing must fit one; of several kinds, one of each. What is chosen is known by the
/// object itself.
/// </summary>
public interface IMarketplaceFilter
{
    /// <summary>In the player's language.</summary>
    string Caption { get; }

    /// <summary>Of a mark before the caption; null for none.</summary>
    Color? Color => null;

    bool Matches(InventoryItemDefinition thing);
}
