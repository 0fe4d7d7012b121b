using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>T deals the own player a deadly shot from the front, to see how a body falls.</summary>
public sealed class RagdollTesting : Component
{
    /// <summary>Of one shot: more than any player bears, armour and all.</summary>
    const int Bullets = 8;

    public BoneId Bone { get; init; } = BoneId.Spine2;

    /// <summary>A gun, whose push the body gets.</summary>
    public WeaponId Weapon { get; init; } = WeaponId.AKR;

    public override void Update(float seconds)
    {
        if (!World.Input.WentDown(Key.T) || !PlayerManager.IsCreated || PlayerManager.Instance.LocalPlayer is not { } player)
            return;
        var gun = (GunParameters)WeaponResources.LoadParameters(Weapon);
        var hit = new HitboxHit(default, default, gun.Impulse, gun.Damage.Of(Bone), gun.ArmorPenetration, Bone, false);
        player.HitController.Hit(
            new HitData
            {
                VictimPosition = player.Transform.Position,
                Direction = -player.Transform.Forward,
                WeaponId = Weapon,
                Hits = [.. Enumerable.Repeat(hit, Bullets)],
            },
            shooter: null);
    }
}
