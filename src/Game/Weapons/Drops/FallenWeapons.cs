using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Settings.Video;

namespace Quorvane.Zandrove.Weapons;

/// <summary>
/// The weapons of the dead where none lie on the ground to be picked up: they fall out of the hand, on this client alone, and go after a
/// while like the bodies. In modes with <see cref="WeaponDropManager"/> the real ones fall.
/// </summary>
public sealed class FallenWeapons : LazySingleton<FallenWeapons>
{
    const float Seconds = 6;

    /// <summary>More of one kind are rare, and the one that lies there longest makes way.</summary>
    const int CountPerWeapon = 2;

    readonly List<WeaponDropController> fallen = [];
    WeaponDropPool? pool;
    VideoSettingsStore? settings;

    /// <summary>Once, at the set-up of a match, after <see cref="WeaponManager.Initialize"/>.</summary>
    public void CreatePool()
    {
        pool = new WeaponDropPool(
            WeaponManager.Instance.Weapons, CountPerWeapon, ResourceUtil.LoadRequired<WeaponDropParameters>(WeaponDropParameters.Path), Owner);
        settings = VideoSettingsStore.Instance;
        settings.ModelQualityChanged += pool.RefreshLods;
    }

    /// <summary>Lets a copy of the weapon in somebody's hand fall.</summary>
    /// <param name="weapon">It stays where it is: its player gives it back.</param>
    /// <param name="feet">Of who falls.</param>
    /// <param name="way">See <see cref="Aside"/>.</param>
    /// <param name="corpse">Their body.</param>
    public void Drop(WeaponController weapon, Vector3 feet, Vector3 way, RagdollController? corpse = null)
    {
        ArgumentNullException.ThrowIfNull(weapon);
        if (pool == null || !weapon.CanDrop())
            return;
        if (pool.HasNoFreeItem(weapon.Id) && fallen.Find(f => f.WeaponId == weapon.Id) is { } oldest)
            Return(oldest);
        WeaponDropController drop = pool.GetFromPool(weapon.Id);
        fallen.Add(drop);
        drop.Launch(0, new WeaponDropState
        {
            WeaponId = weapon.Id,
            SkinId = weapon.SkinId,
            Position = WeaponDropManager.FreePlace(feet, weapon.Transform.Position),
            Rotation = Rotations.ToAngles(weapon.Transform.Rotation),
            Velocity = way,
        }, corpse);
    }

    /// <summary>
    /// Where the weapon of somebody flies who falls along a shot: with them, but to the side on which it is already. Under the body, or between
    /// its legs, it would look like a part of it. It falls with the hands that let go of it: thrown, it left somebody behind who stood there and boxed.
    /// </summary>
    public static Vector3 Aside(Vector3 shot, Vector3 fromFeet)
    {
        const float aside = 0.95f, along = 0.6f, down = 1.4f, speed = 0.6f;   // the last as a share of a throw's
        Vector3 way = shot with { Y = 0 };
        if (way.LengthSquared() < 1e-4f)
            return Vector3.Normalize((fromFeet with { Y = 0 }) - (Vector3.UnitY * down)) * speed;   // from right above
        way = Vector3.Normalize(way);
        var side = new Vector3(way.Z, 0, -way.X);
        return Vector3.Normalize(((Vector3.Dot(side, fromFeet) < 0 ? -side : side) * aside) + (way * along) - (Vector3.UnitY * down)) * speed;
    }

    public override void Update(float seconds)
    {
        while (fallen.Count > 0 && fallen[0].SecondsSinceLaunch > Seconds)
            Return(fallen[0]);
    }

    public override void OnDestroyed()
    {
        if (settings != null)
            settings.ModelQualityChanged -= pool!.RefreshLods;
        base.OnDestroyed();
    }

    void Return(WeaponDropController drop)
    {
        fallen.Remove(drop);
        pool!.ReturnToPool(drop);
    }
}
