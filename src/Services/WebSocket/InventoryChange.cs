namespace Quorvane.Zandrove.Websocket;

/// <summary>What a pushed change of the inventory is about.</summary>
public enum InventoryChange
{
    /// <summary>The record holds the balance's place and its new value.</summary>
    Balance = 0,

    /// <summary>The record is the item as it is now.</summary>
    Item = 1,

    ItemGone = 2,
}
