using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.App.TestLevel;

/// <summary>What the player practises with, as the start options say.</summary>
static class WeaponOptions
{
    public const string Usage = "[--weapons AKR,G22] [--skins M4Tiger]";

    /// <summary>The named weapons, those of the named skins, or a rifle and a pistol.</summary>
    public static WeaponId[] ReadWeapons(Options options)
    {
        WeaponId[] weapons =
        [
            .. ReadSkins(options).Select(s => s.WeaponId),
            .. Names(options, "weapons").Select(name => Enum.TryParse(name, out WeaponId id) && WeaponResources.AllWeaponIds.Contains(id)
                ? id
                : throw new UsageException($"There is no weapon \"{name}\". There are: {string.Join(", ", WeaponResources.AllWeaponIds)}.")),
        ];
        return weapons.Length > 0 ? weapons : [WeaponId.AKR, WeaponId.G22];
    }

    /// <summary>In the player's world, before weapons are made.</summary>
    public static void PutOnSkins(Options options)
    {
        foreach (SkinDefinition skin in ReadSkins(options))
            InventoryManager.Equip(skin);
    }

    static IEnumerable<SkinDefinition> ReadSkins(Options options) => Names(options, "skins").Select(name =>
        Array.Find(SkinFile.Load().Skins, s => s.Name == name)
        ?? throw new UsageException($"There is no skin \"{name}\". There are: {string.Join(", ", SkinFile.Load().Skins.Select(s => s.Name))}."));

    static string[] Names(Options options, string name) => options.Text(name)?.Split(',') ?? [];
}
