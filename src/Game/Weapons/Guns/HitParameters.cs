using System.Numerics;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Weapons;

/// <summary>What one bullet or blade can do.</summary>
/// <param name="PenetrationPower">For going through things. With 0 it does full damage and passes nothing.</param>
/// <param name="ArmorPenetration">Percent of the damage that armour can't take.</param>
/// <param name="Impulse">How hard it pushes a fallen body.</param>
public record HitParameters(float PenetrationPower, float ArmorPenetration, int Impulse, Damage Damage)
{
    /// <param name="direction">The way of the bullet or blade.</param>
    /// <param name="distance">Metres.</param>
    public virtual int DamageFor(PlayerHitbox hitbox, Vector3 direction, float distance) =>
        (int)(Damage.DistanceDamageMult.Evaluate(distance / 100) * Damage.Of(hitbox.Bone));
}
