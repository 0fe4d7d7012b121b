using Quorvane.Vorn;

namespace Quorvane.Zandrove.Inventory;

/// <summary>
/// Something that can be done with a thing: one that the player owns, or a kind of thing in the shop. It is offered only where it can be
/// done.
/// </summary>
public interface IInventoryAction
{
    /// <summary>In the player's language.</summary>
    string Title { get; }

    bool IsAvailableForItem(InventoryItem thing) => false;

    bool IsAvailableForDefinition(InventoryItemDefinition thing) => false;

    void RunForItem(InventoryItem thing) => throw new NotSupportedException($"{this} does nothing with owned things.");

    void RunForDefinition(InventoryItemDefinition thing) => throw new NotSupportedException($"{this} does nothing in the shop.");
}
