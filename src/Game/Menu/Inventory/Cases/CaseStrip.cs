using Quorvane.Engine;
using Quorvane.Vorn;

namespace Quorvane.Zandrove.Inventory;

/// <summary>
/// What runs past the marker while a case is opened. Rare things come by more often than they are won: the odds are the server's alone.
/// </summary>
static class CaseStrip
{
    const int Length = 25;

    public static InventoryItemDefinition[] Draw(InventoryItemDefinition[] contents, WorldRandom random)
    {
        int total = contents.Sum(WeightOf);
        return [.. Enumerable.Range(0, Length).Select(_ => Find(random.Range(0, total)))];

        InventoryItemDefinition Find(int drawn) => contents.First(thing => (drawn -= WeightOf(thing)) < 0);
    }

    static int WeightOf(InventoryItemDefinition thing)
    {
        int commonness = (int)ItemRarity.Arcane + 1 - (int)thing.GetRarity();
        return commonness * commonness;
    }
}
