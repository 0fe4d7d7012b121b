using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Inventory;

/// <summary>What a thing is called on two lines, and its colour where its name has no room.</summary>
public static class ItemNames
{
    /// <summary>"M4 Predator" is a Predator, and an M4. What has no weapon in its name has its kind before it.</summary>
    public static (string Kind, string Name) Split(InventoryItemDefinition thing)
    {
        ArgumentNullException.ThrowIfNull(thing);
        string[] words = thing.Name.Split(' ', 2);
        string rest = words.Length > 1 ? words[1] : "";
        return thing.Id switch
        {
            >= 300 and < 400 => (LocalizedTerms.Things.Case, words[0]),
            >= 400 and < 500 => (LocalizedTerms.Things.Box, words[0]),
            >= 500 and < 600 => (LocalizedTerms.Things.Music, thing.Name),
            >= 100 and < 200 when rest.Contains("Veteran", StringComparison.Ordinal) => (LocalizedTerms.Things.VeteranMedal, words[0]),
            >= 100 and < 200 => (LocalizedTerms.Things.AssistanceMedal, words[0]),
            _ => rest.Length == 0 ? ("", thing.Name) : (words[0], rest),
        };
    }

    /// <summary>Of its rarity; cases and boxes have that of their collection.</summary>
    public static Color GetColor(this InventoryItemDefinition thing)
    {
        ArgumentNullException.ThrowIfNull(thing);
        if (thing.GetRarity() != ItemRarity.None)
            return thing.GetRarity().GetColor();
        return thing.GetCollection() switch
        {
            nameof(CollectionColors.Origin) => CollectionColors.Origin,
            nameof(CollectionColors.Furious) => CollectionColors.Furious,
            _ => ItemRarity.None.GetColor(),
        };
    }
}
