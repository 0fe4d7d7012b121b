/*
 * Builds the same scene at each start, with nothing random in it, so that measurements can be
 * compared. Register only stores the builder under its name; Build then loads the large assets in
 * parallel, sets up the level, places the crowd, and last adds the camera with its arms and the
 * HUD. The Crowd table feeds both the loading and the placing.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>A level with ten soldiers who only stand there, and first-person arms: what a start and a calm frame cost is measured with it.</summary>
public static class StageScene
{
    public const string Name = "Stage";

    /// <summary>
    /// Five of each side share four models. Whoever gives no Stance gets 1, and without motion
    /// values both are 0.
    /// </summary>
    static readonly Soldier[] Crowd =
    [
        new("ct_trooper", new(-3.6f, 0, 2.6f), 120, MotionY: 1),
        new("ct_sapper", new(-5.2f, 0, -1.2f), 95),
        new("ct_trooper", new(-8, 0, 2.9f), 75, Stance: 0),
        new("ct_sapper", new(-1.5f, 2.8f, -14.2f), 160),
        new("ct_trooper", new(-15, 0, -14.6f), 140),
        new("tr_nomad", new(4.6f, 0, 3.8f), -80, MotionY: 1),
        new("tr_drifter", new(8.2f, 0, -2), -80, Stance: 0, MotionY: 0.4f),
        new("tr_nomad", new(7.2f, 0, 6.8f), -120),
        new("tr_drifter", new(13, 0, 8.5f), -60, MotionX: 0.5f),
        new("tr_nomad", new(15, 0, 15.2f), -45),
    ];

    public static void Register() => Scenes.Register(Name, static _ => Build());

    static void Build()
    {
        // Invoke returns only when all four loads are done, so the code below finds them finished.
        // Several soldiers name the same model, so Assets.Load must bear requests for one path
        // from several threads at once.
        Parallel.Invoke(
            () => Assets.Load<BakedLevel>("levels/square/level.json"),
            () => Assets.Load<LevelSolids>("levels/square/colliders.glb"),
            () => Assets.Load<AnimatorAsset>("data/animators/soldier.json"),
            () => Parallel.ForEach(Crowd, soldier => Assets.Load<Model>(soldier.ModelPath)));
        new SceneObject("Level")
            .With(new LevelRenderer { Level = Assets.Load<BakedLevel>("levels/square/level.json") })
            .With(new LevelCollider { Solids = Assets.Load<LevelSolids>("levels/square/colliders.glb") });

        AnimatorAsset body = Assets.Load<AnimatorAsset>("data/animators/soldier.json");
        Model rifle = Assets.Load<Model>("models/weapons/M4_far.glb");
        foreach (Soldier soldier in Crowd)
            Place(soldier, rifle, body);

        var head = new SceneObject("Head");
        head.Transform.Position = new Vector3(-3, 1.62f, 7.4f);
        head.Transform.LookAt(new Vector3(5.1f, 1.35f, -5.2f));
        // The mask takes in each layer but FirstPerson, so this camera does not draw what lies on
        // that one.
        head.Add(new Camera { FieldOfView = 60, LayerMask = ~(1 << Layers.FirstPerson) });
        head.Add(new OwnArms { Gun = WeaponId.M4 });
        var hud = new SceneObject("Hud");
        hud.Add(new Canvas());
        GalleryHud.Fill(hud);
    }

    /// <summary>
    /// The model is placed first because the weapon hangs below its WeaponSocket and so follows the
    /// hand. The animator's values are set just this once; nothing here changes them or the
    /// position later.
    /// </summary>
    static void Place(Soldier soldier, Model weapon, AnimatorAsset body)
    {
        SceneObject item = Assets.Load<Model>(soldier.ModelPath).Place(soldier.Model);
        item.Transform.SetPose(soldier.Position, Rotations.FromAngles(0, soldier.Yaw));
        item.Add(new ContactShadow());
        Animator animator = item.Add(new Animator { Asset = body });
        animator.SetFloat(BodyAnimParameters.MotionX, soldier.MotionX);
        animator.SetFloat(BodyAnimParameters.MotionY, soldier.MotionY);
        animator.SetFloat(BodyAnimParameters.Stance, soldier.Stance);
        weapon.Place("Weapon", item.FindBelow("WeaponSocket"));
    }

    sealed record Soldier(string Model, Vector3 Position, float Yaw, float MotionX = 0, float MotionY = 0, float Stance = 1)
    {
        /// <summary>
        /// Loading ahead and placing both take the path from here, so they cannot drift apart:
        /// ct_sapper gives models/characters/ct_sapper.glb.
        /// </summary>
        public string ModelPath => $"models/characters/{Model}.glb";
    }
}
