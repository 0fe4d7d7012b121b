/*
 * Poses a soldier in mid movement, hits one bone, and leaves a ragdoll and a dropped gun where he
 * stood. FindPlace draws the feet and the way of the shot and moves the eyes to see them; these
 * two results are what Shoot takes. Shoot builds, animates, hits and destroys the soldier within
 * one call. The index settles side, skin, movement and gun, while the Random passed in settles
 * turn, pose and hit.
 */
using System.Collections.Immutable;
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>Soldiers who are shot somewhere in a level, to see how they fall there.</summary>
public static class ShotSoldiers
{
    static readonly ImmutableArray<(Vector2 Way, float Stance)> Moves = [(default, 1), (new(0, 4.6f), 1), (new(3.5f, 0), 1), (default, 0)];
    static readonly ImmutableArray<BoneId> Struck = [BoneId.Spine2, BoneId.Head, BoneId.Spine1, BoneId.Spine2, BoneId.LeftUpperarm, BoneId.RightThigh];
    static readonly ImmutableArray<WeaponId> Guns = [WeaponId.AKR, WeaponId.M4, WeaponId.Deagle, WeaponId.AWM, WeaponId.P90];

    public static void Shoot(Random random, int index, Vector3 feet, Vector3 shot)
    {
        Team team = index % 2 == 0 ? Team.Ct : Team.Tr;
        // Even indices are Ct and odd ones Tr, so trooper and sapper only meet ct, nomad and
        // drifter only tr: index 3 loads tr_drifter.
        string skin = (index % 4) switch { 0 => "trooper", 1 => "nomad", 2 => "sapper", _ => "drifter" };
        BipedMap soldier = PlayerTemplate.PlaceModel(Assets.Load<Model>($"models/characters/{team.ToString().ToLowerInvariant()}_{skin}.glb"), $"Soldier {index}", Layers.Default);
        // He faces against the shot, turned by up to 30 degrees to either side; for index 2, 5, 8
        // and so on by up to 180, so that some are hit from behind.
        soldier.Transform.SetPose(feet, Rotations.Look(-shot, Vector3.UnitY) * Rotations.FromAngles(0, (random.NextSingle() - 0.5f) * (index % 3 == 2 ? 360 : 60)));
        var (way, stance) = Moves[(index + 1) % Moves.Length];
        WeaponId gun = Guns[index % Guns.Length];
        Animator animator = soldier.Owner.Add(new Animator { Asset = Assets.Load<AnimatorAsset>("data/animators/player-body.json") });
        animator.SetInteger(BodyAnimParameters.ActiveWeaponId, (int)gun);
        animator.Play(Animator.Hash($"Idle{gun}"), 1);
        animator.SetFloat(BodyAnimParameters.MotionX, way.X);
        animator.SetFloat(BodyAnimParameters.MotionY, way.Y);
        animator.SetFloat(BodyAnimParameters.Stance, stance);
        // The bound is drawn anew at each test, so 30 to 49 steps run, about 0.5 to 0.8 seconds.
        for (int i = 0; i < 30 + random.Next(20); i++)
            animator.Evaluate(1 / 60f);
        WeaponController weapon = WeaponManager.Instance.Get(gun, 0);
        weapon.SetBipedMap(soldier);

        BoneId bone = Struck[random.Next(Struck.Length)];
        var hit = new HitData { Direction = shot, WeaponId = gun, Hits = [new HitboxHit(default, soldier.RequireBone(bone).Position, 50 + (random.Next(4) * 35), 100, 100, bone, false)] };
        // Simulate comes before GetActive, which asks for the ragdoll by the same index + 1, and
        // before Destroy, because it is handed the soldier himself.
        RagdollManager.Instance.Simulate(new RagdollSpawnInfo(index + 1, team, skin, soldier, soldier.Transform.Direction(new Vector3(way.X, 0, way.Y)), Gun: weapon), hit);
        FallenWeapons.Instance.Drop(weapon, feet, FallenWeapons.Aside(shot, weapon.Transform.Position - feet), RagdollManager.Instance.GetActive(index + 1));
        WeaponManager.Instance.Return(weapon);
        World.Current.Destroy(soldier.Owner);
    }

    /// <summary>Where somebody stands, and the way of a shot that comes from free sight. The eyes go there.</summary>
    /// <param name="besideWall">The shot throws them against something.</param>
    public static (Vector3 Feet, Vector3 Shot) FindPlace(WalkMap map, Transform eyes, Random random, bool besideWall, float metres)
    {
        const int solid = (int)Layers.SolidMask;
        Physics physics = World.Current.Physics;
        while (true)
        {
            Vector3 feet = map.Places[random.Next(map.Places.Count)], middle = feet + Vector3.UnitY;
            Vector3 shot = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(0, random.NextSingle() * 360));
            // The eyes are 1.6 above the feet and 25 degrees off the line of the shot.
            Vector3 from = middle - (Vector3.Transform(shot, Rotations.FromAngles(0, 25)) * metres) + (Vector3.UnitY * 0.6f);
            // Sight must be free to both 1 and 0.2 above the feet, and besideWall also wants
            // something solid within 1 along the shot. A failed draw starts over without limit, so
            // the map needs a place that can pass.
            if (physics.CastLine(middle, from, out _, solid) || physics.CastLine(feet + (Vector3.UnitY * 0.2f), from, out _, solid) || (besideWall && !physics.CastRay(middle, shot, 1, out _, solid)))
                continue;
            eyes.Position = from;
            eyes.LookAt(middle - (Vector3.UnitY * 0.5f));
            return (feet, shot);
        }
    }
}
