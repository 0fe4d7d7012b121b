using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>A level with ten soldiers and first-person arms, to look at from several places and to measure.</summary>
public static class StageScene
{
    static readonly View[] Views =
    [
        new("Stage", new(-3, 1.62f, 7.4f), new(5.1f, 1.35f, -5.2f), 60, HasArms: true),
        new("Stage Terrace", new(2.6f, 4.45f, -13.2f), new(-4, 0.8f, 3), 60),
        new("Stage Portrait", new(4.9f, 1.5f, 5.6f), new(2.4f, 1.3f, 1.2f), 38, IsClose: true),
        new("Stage Effects", new(-3, 1.62f, 7.4f), new(-0.9f, 0.2f, 1.8f), 60, HasEffects: true),
        new("Stage House", new(-17.6f, 1.6f, 13.4f), new(-18.6f, 1.4f, 4), 66, HasArms: true),
    ];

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

    static readonly Soldier[] Pair =
    [
        new("ct_trooper", new(3.3f, 0, 3.75f), 62),
        new("tr_nomad", new(4.35f, 0, 3.05f), 8),
        new("ct_sapper", new(0.4f, 0, 3.7f), 80, Stance: 0),
        new("tr_drifter", new(5.9f, 0, -1.6f), -20, MotionY: 1),
    ];

    /// <summary>Registers the stage once for each place from which it is worth looking at.</summary>
    public static void Register()
    {
        foreach (View view in Views)
            Scenes.Register(view.Name, scene => Build(scene, view));
    }

    static void Build(Scene scene, View view)
    {
        Parallel.Invoke(
            () => Assets.Load<BakedLevel>("levels/square/level.json"),
            () => Assets.Load<LevelSolids>("levels/square/colliders.glb"),
            () => Assets.Load<AnimatorAsset>("data/animators/soldier.json"),
            () => Parallel.ForEach(Crowd, soldier => Assets.Load<Model>(soldier.ModelPath)));
        new SceneObject("Level")
            .With(new LevelRenderer { Level = Assets.Load<BakedLevel>("levels/square/level.json") })
            .With(new LevelCollider { Solids = Assets.Load<LevelSolids>("levels/square/colliders.glb") });

        AnimatorAsset body = Assets.Load<AnimatorAsset>("data/animators/soldier.json");
        Model rifle = Assets.Load<Model>(view.IsClose ? "models/weapons/M4.glb" : "models/weapons/M4_far.glb");
        foreach (Soldier soldier in view.IsClose ? Pair : Crowd)
            Place(soldier, rifle, body);

        var head = new SceneObject("Head");
        head.Transform.Position = view.Eye;
        head.Transform.LookAt(view.Target);
        Camera camera = head.Add(new Camera { FieldOfView = view.FieldOfView, LayerMask = ~(1 << Layers.FirstPerson) });
        head.Add(new FreeCamera());
        if (view.HasEffects)
        {
            head.Add(new StageEffects());
            scene.Roots[1].GetBelow<SkinnedMeshRenderer>(includeInactive: true)?.Outline = new Outline(Color.Hex(0xFFC94A), 2);
            camera.Grading = new ColorGrading { Lookup = EveningLookup(), Blend = 0.6f };
        }

        if (!view.HasArms)
            return;
        head.Add(new OwnArms { Gun = WeaponId.M4 });
        var hud = new SceneObject("Hud");
        hud.Add(new Canvas());
        GalleryHud.Fill(hud);
    }

    /// <summary>Makes everything a little warmer and darker.</summary>
    static Texture EveningLookup()
    {
        var picture = new Picture(256, 16);
        for (int i = 0; i < 256 * 16; i++)
        {
            var (red, green, blue) = (i % 16 / 15f, i / 256 / 15f, i % 256 / 16 / 15f);
            ReadOnlySpan<byte> color = [(byte)(red * 250), (byte)(green * 190), (byte)(blue * 150), 255];
            color.CopyTo(picture.Pixels.AsSpan(i * 4));
        }

        return new Texture(picture);
    }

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

    sealed record View(string Name, Vector3 Eye, Vector3 Target, float FieldOfView, bool HasArms = false, bool IsClose = false, bool HasEffects = false);

    sealed record Soldier(string Model, Vector3 Position, float Yaw, float MotionX = 0, float MotionY = 0, float Stance = 1)
    {
        public string ModelPath => $"models/characters/{Model}.glb";
    }
}
