using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>Each weapon is carried by one player, who knows of it, and has no fewer than no rounds.</summary>
sealed class WeaponWatch : MatchWatch
{
    readonly HashSet<WeaponController> carried = [];

    public override string? FindFault(float seconds)
    {
        carried.Clear();
        if (PlayerManager.Instance.LocalPlayer is { } own && FindFault(own) is { } fault)
            return fault;
        foreach (PlayerController player in PlayerManager.Instance.RemotePlayers)
        {
            if (FindFault(player) is { } other)
                return other;
        }

        return null;
    }

    string? FindFault(PlayerController player)
    {
        foreach (WeaponController weapon in player.Weaponry.Weapons)
        {
            if (!carried.Add(weapon) || weapon.Player != player)
                return $"The {weapon.Id} of player {player.OwnerId} belongs to somebody else too.";
            if (weapon is GunController gun && (gun.MagazineAmmo < 0 || gun.ReserveAmmo < 0))
                return $"The {weapon.Id} of player {player.OwnerId} has {gun.MagazineAmmo} rounds in it and {gun.ReserveAmmo} left.";
        }

        return null;
    }
}
