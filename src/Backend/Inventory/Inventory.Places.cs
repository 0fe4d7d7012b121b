using System.Text.Json;
using Quorvane.Vorn;

namespace Quorvane.Backend;

/// <summary>What players wear: one skin on each weapon, one medal, one kit of music.</summary>
public sealed partial class Inventory
{
    /// <summary>
    /// Puts items on, or takes them off. Either takes the mark "new" away. Whatever held the place of an item that is put on is taken off.
    /// </summary>
    /// <param name="stateByItem"><see cref="ItemStateFlags.Equipped"/> or <see cref="ItemStateFlags.None"/>: only the server marks as new.</param>
    public Task SetStates(string playerId, IReadOnlyDictionary<int, int> stateByItem) => store.Change(transaction =>
    {
        Demand.That(stateByItem.Count <= MostItems, Refusal.Invalid);
        Demand.That(stateByItem.Values.All(state => state is ItemStateFlags.None or ItemStateFlags.Equipped), Refusal.Invalid);

        // Thousands of items in one statement: with one for each, everybody else would wait.
        List<Item> changed = transaction.Data.All(
            """
            update items set flags = change.value from json_each(?2) change
            where items.id = cast(change.key as integer) and player = ?1 returning items.id, definition, quantity, flags
            """,
            ReadItem, playerId, JsonSerializer.Serialize(stateByItem));
        Demand.That(changed.Count == stateByItem.Count, Refusal.NotOwned);

        string?[] taken = [.. changed.Where(item => ItemStateFlags.IsEquipped(item.Flags)).Select(item => ItemKinds.PlaceOf(item.Definition))];
        Demand.That(!taken.Contains(null) && taken.Distinct().Count() == taken.Length, Refusal.Invalid);
        if (taken.Length > 0)
            changed.AddRange(FreePlaces(transaction, playerId, taken, stateByItem));
        Announce(transaction, playerId, changed);
    });

    /// <returns>What was taken off.</returns>
    static IEnumerable<Item> FreePlaces(Transaction transaction, string playerId, string?[] places, IReadOnlyDictionary<int, int> stateByItem)
    {
        List<Item> worn = transaction.Data.All(
            "select id, definition, quantity, flags from items where player = ?1 and flags = ?2", ReadItem, playerId, ItemStateFlags.Equipped);
        foreach (Item item in worn.Where(item => !stateByItem.ContainsKey(item.Id) && places.Contains(ItemKinds.PlaceOf(item.Definition))))
        {
            transaction.Data.Run("update items set flags = ?2 where id = ?1", item.Id, ItemStateFlags.None);
            yield return item with { Flags = ItemStateFlags.None };
        }
    }
}
