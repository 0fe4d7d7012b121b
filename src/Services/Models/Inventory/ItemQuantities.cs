using System.Collections.Concurrent;

namespace Quorvane.Vorn;

/// <summary>
/// Amounts by id: balances, prices, costs. Operations change it on worker threads while the main thread reads,
/// so every change is atomic. An amount may be negative.
/// </summary>
public sealed class ItemQuantities : ConcurrentDictionary<int, int>
{
    public ItemQuantities()
    {
    }

    public ItemQuantities(int id, int amount) => SetAmount(id, amount);

    public bool IsNotEmpty => !IsEmpty;

    public bool Contains(int id) => ContainsKey(id);

    public void SetAmount(int id, int amount) => this[id] = amount;

    public void AddAmount(int id, int amount) =>
        AddOrUpdate(id, static (_, added) => added, static (_, held, added) => held + added, amount);

    public void SubtractAmount(int id, int amount) => AddAmount(id, -amount);
}
