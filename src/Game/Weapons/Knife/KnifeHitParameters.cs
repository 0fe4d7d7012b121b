using System.Numerics;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Weapons;

/// <summary>What one stab can do.</summary>
/// <param name="BackDamage">Of a stab between the shoulders, from behind.</param>
public sealed record KnifeHitParameters(float ArmorPenetration, int Impulse, Damage Damage, int BackDamage)
    : HitParameters(1, ArmorPenetration, Impulse, Damage)
{
    public override int DamageFor(PlayerHitbox hitbox, Vector3 direction, float distance) =>
        BipedMap.IsSpine(hitbox.Bone) && Vector3.Dot(hitbox.Owner.Transform.Forward, direction) > 0
            ? BackDamage
            : base.DamageFor(hitbox, direction, distance);
}
