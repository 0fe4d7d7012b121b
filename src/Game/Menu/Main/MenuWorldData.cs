using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Menu;

/// <summary>One place of the menu's world: from where it is looked at, and who stands there.</summary>
[DataIn(Path, ByName = true)]
public sealed record MenuWorldData
{
    public const string Path = "data/menu-world.json";

    /// <summary>A folder of <c>assets/levels</c>.</summary>
    public string Level { get; init; } = "observatory";

    public required Vector3 Eye { get; init; }

    public required Vector3 Target { get; init; }

    /// <summary>From the lower to the upper edge, in degrees.</summary>
    [Between(10, 100)]
    public required float FieldOfView { get; init; }

    /// <summary>From left to right. Where the player stands alone, only their place counts: soldier and weapon are their own.</summary>
    public MenuPersonData[] People { get; init; } = [];

    /// <summary>Only for pictures: weapons that hang in the air.</summary>
    public HangingWeaponData[] Weapons { get; init; } = [];

    public static Dictionary<string, MenuWorldData> Load() => Assets.Load<Dictionary<string, MenuWorldData>>(Path);

    [DataCheck(Path)]
    public static IEnumerable<string> FindProblems() => Load().SelectMany(place => FindProblems(place.Value).Select(problem => $"{Path}: \"{place.Key}\": {problem}"));

    static IEnumerable<string> FindProblems(MenuWorldData place)
    {
        if (!Assets.Exists($"levels/{place.Level}/level.json"))
            yield return $"there is no level \"{place.Level}\".";
        foreach (MenuPersonData person in place.People)
        {
            if (!Assets.Exists(StandingSoldier.PathOf(person.Model)))
                yield return $"there is no soldier \"{person.Model}\".";
            if (!StandingSoldier.Knows(person.Weapon, person.Clip))
                yield return $"nobody can do \"{person.Clip}\" with a weapon such as {person.Weapon}.";
        }

        foreach (HeldWeaponData held in place.People.Concat<HeldWeaponData>(place.Weapons))
        {
            if (held.Skin != null && SkinFile.Load().ById.GetValueOrDefault(held.SkinId)?.WeaponId != held.Weapon)
                yield return $"there is no skin \"{held.Skin}\" for {held.Weapon}.";
        }
    }
}

/// <summary>A weapon, and where it or its holder is.</summary>
public abstract record HeldWeaponData
{
    public required Vector3 At { get; init; }

    public WeaponId Weapon { get; init; } = WeaponId.M4;

    /// <summary>Name of the weapon's skin. Null for a plain one.</summary>
    public string? Skin { get; init; }

    /// <summary>Its number; 0 for a plain weapon.</summary>
    public int SkinId => Skin == null ? 0 : Array.Find(SkinFile.Load().Skins, s => s.Name == Skin)?.Id ?? 0;
}

/// <summary>Somebody in the menu's world; <see cref="HeldWeaponData.At"/> is the ground under their feet.</summary>
public sealed record MenuPersonData : HeldWeaponData
{
    public required float Yaw { get; init; }

    /// <summary>How they stand: see <see cref="StandingSoldier.Play"/>.</summary>
    [NotEmpty]
    public required string Clip { get; init; }

    /// <summary>What their legs do where the clip moves only the hands.</summary>
    public string Legs { get; init; } = "idle";

    /// <summary>A file of <c>assets/models/characters</c>.</summary>
    public string Model { get; init; } = "ct_trooper";
}

public sealed record HangingWeaponData : HeldWeaponData
{
    public Vector3 Angles { get; init; }
}
