using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Controls;

/// <summary>What the shop's screen asks of the match.</summary>
public interface IWeaponShop
{
    /// <summary>All weapons of the match.</summary>
    WeaponParameters[] WeaponParametersTable { get; }

    /// <summary>What the player carries.</summary>
    WeaponParameters[] LocalWeaponParameters();

    /// <summary>To compare others with. Null for a knife or the bomb.</summary>
    GunParameters? GunInHand { get; }

    /// <summary>The look of a weapon that the player carries; 0 for the plain one.</summary>
    int GetLocalSkinId(WeaponId id);

    /// <summary>The player may have it and can pay for it.</summary>
    bool CanBuy(WeaponParameters weapon);

    /// <summary>Does nothing when it can't be bought any more.</summary>
    void Buy(WeaponParameters weapon);
}
