using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Inventory;

/// <summary>What things are called in the player's language, and their colour where a name has no room. Skins, cases and music have the same names everywhere.</summary>
public static class ItemNames
{
    /// <summary>For two lines: "M4 Predator" is a Predator, and an M4. What has no weapon in its name has its kind before it.</summary>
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
            >= 100 and < 200 when IsVeteranMedal(thing) => (LocalizedTerms.Things.VeteranMedal, FindMedalLevel(thing.Id) ?? words[0]),
            >= 100 and < 200 => (LocalizedTerms.Things.AssistanceMedal, FindMedalLevel(thing.Id) ?? words[0]),
            _ when rest.Length == 0 => ("", thing.Name),
            _ => (InventoryManager.Instance.FindSkin(thing.Id) is { } skin ? WeaponResources.LoadParameters(skin.WeaponId).ShownName : words[0], rest),
        };
    }

    /// <summary>For one line: "M4 Predator", "Origin Case", "Gold Veteran Medal".</summary>
    public static string ShownName(this InventoryItemDefinition thing)
    {
        var (kind, name) = Split(thing);
        return thing.Id switch
        {
            >= 300 and < 400 => LocalizedTerms.Things.NamedCase.With(name),
            >= 400 and < 500 => LocalizedTerms.Things.NamedBox.With(name),
            >= 500 and < 600 => name,
            >= 100 and < 200 when IsVeteranMedal(thing) => LocalizedTerms.Things.NamedVeteranMedal.With(name),
            >= 100 and < 200 => LocalizedTerms.Things.NamedAssistanceMedal.With(name),
            _ => kind.Length == 0 ? name : $"{kind} {name}",
        };
    }

    /// <summary>"Gold". Null for what is no medal that this version knows.</summary>
    public static string? FindMedalLevel(int medal) => medal switch
    {
        100 or 105 => LocalizedTerms.Medals.Bronze,
        101 or 106 => LocalizedTerms.Medals.Silver,
        102 or 107 => LocalizedTerms.Medals.Gold,
        103 or 108 => LocalizedTerms.Medals.Platinum,
        104 => LocalizedTerms.Medals.Brilliant,
        _ => null,
    };

    /// <param name="collection">As the catalogue calls it.</param>
    public static string NameOfCollection(string collection) => LocalizedTerms.Get($"{nameof(LocalizedTerms.Collections)}/{collection}");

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

    static bool IsVeteranMedal(InventoryItemDefinition medal) => medal.Name.Contains("Veteran", StringComparison.Ordinal);
}
