/*
 * Registers one scene for each entry of Views, all built by Build from the same level. The view
 * decides the rest: IsClose picks the soldiers and the rifle model, and HasArms adds first-person
 * arms with a camera of their own, and a HUD. Place puts each soldier into the level, and
 * PlaceArms fits the arms to the head once that has its pose.
 */
using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Tools;

/// <summary>A level with ten soldiers and first-person arms, to look at from several places and to measure.</summary>
public static class StageScene
{
    static readonly View[] Views =
    [
        new("Stage", new(-2.6f, 1.62f, 9.6f), new(5.5f, 1.35f, -3), 60, HasArms: true),
        new("Stage Terrace", new(6.6f, 4.6f, -13.2f), new(-6, 0.6f, 4), 58),
        new("Stage Portrait", new(4.9f, 1.5f, 5.6f), new(2.4f, 1.3f, 1.2f), 38, IsClose: true),
        new("Stage House", new(-11.3f, 1.6f, 12.6f), new(-8.8f, 1.4f, 3), 66, HasArms: true),
    ];

    static readonly Soldier[] Crowd =
    [
        new("ct_trooper", new(-3.6f, 0, 2.6f), 120, MotionY: 1),
        new("ct_sapper", new(-5.2f, 0, -1.2f), 95),
        new("ct_trooper", new(-9.6f, 0, 2.9f), 75, Stance: 0),
        new("ct_sapper", new(-1.5f, 2.8f, -14.2f), 160),
        new("ct_trooper", new(-13.5f, 0, -14.6f), 140),
        new("tr_nomad", new(4.6f, 0, 3.8f), -80, MotionY: 1),
        new("tr_drifter", new(9.4f, 0, -2), -80, Stance: 0, MotionY: 0.4f),
        new("tr_nomad", new(7.2f, 0, 8.4f), -120),
        new("tr_drifter", new(12.4f, 0, 11.5f), -60, MotionX: 0.5f),
        new("tr_nomad", new(15, 0, 15.2f), -45),
    ];

    /// <summary>
    /// Replaces Crowd in views with IsClose. These four stand around the target of "Stage
    /// Portrait", so moving that view means moving them too.
    /// </summary>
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
        // Each callback keeps its own view, and nothing is loaded until the scene is built.
        foreach (View view in Views)
            Scenes.Register(view.Name, _ => Build(view));
    }

    static void Build(View view)
    {
        new SceneObject("Level").Add(new LevelRenderer { Level = Assets.Load<BakedLevel>("levels/square/level.json") });

        AnimatorAsset body = Assets.Load<AnimatorAsset>("data/animators/soldier.json");
        Model rifle = Assets.Load<Model>(view.IsClose ? "models/weapons/M4.glb" : "models/weapons/M4_far.glb");
        foreach (Soldier soldier in view.IsClose ? Pair : Crowd)
            Place(soldier, rifle, body);

        var head = new SceneObject("Head");
        head.Transform.Position = view.Eye;
        head.Transform.LookAt(view.Target);
        // Leaves out the first-person layer, which the camera in PlaceArms draws alone. The two
        // masks are complements, so no layer is drawn by both.
        head.Add(new Camera { FieldOfView = view.FieldOfView, LayerMask = ~(1 << Layers.FirstPerson) });
        head.Add(new FreeCamera());
        // A view without arms gets no HUD either.
        if (!view.HasArms)
            return;
        PlaceArms(head);
        var hud = new SceneObject("Hud");
        hud.Add(new Canvas());
        GalleryHud.Fill(hud);
    }

    static void Place(Soldier soldier, Model weapon, AnimatorAsset body)
    {
        SceneObject item = Assets.Load<Model>($"models/characters/{soldier.Model}.glb").Place(soldier.Model);
        item.Transform.SetPose(soldier.Position, Rotations.FromAngles(0, soldier.Yaw));
        item.Add(new ContactShadow());
        Animator animator = item.Add(new Animator { Asset = body });
        animator.SetFloat(Animator.Hash("MotionX"), soldier.MotionX);
        animator.SetFloat(Animator.Hash("MotionY"), soldier.MotionY);
        animator.SetFloat(Animator.Hash("Stance"), soldier.Stance);
        // Hangs below the socket in the soldier's skeleton, so the weapon moves with the animated
        // body.
        weapon.Place("Weapon", item.FindBelow("WeaponSocket"));
    }

    static void PlaceArms(SceneObject head)
    {
        SceneObject arms = Assets.Load<Model>("models/arms/ct.glb").Place("Arms", head, Layers.FirstPerson);
        arms.GetBelow<SkinnedMeshRenderer>(includeInactive: true)!.Material =
            new Material { Texture = Assets.Load<Texture>("models/arms/cloth_high.png") };
        Animator animator = arms.Add(new Animator { Asset = Assets.Load<AnimatorAsset>("data/animators/stage-arms.json") });
        // Poses the arms without letting time pass, because the lines below read where EyePoint
        // stands in that pose.
        animator.Evaluate(0);

        // The arms hang where their eyes meet the camera's.
        Transform eyes = arms.FindBelow("EyePoint")!.Transform;
        // Takes the eyes' rotation back out of the arms. If the arms start with the head's
        // rotation H and the eyes are turned by E within them, the eyes stand at H·E; the arms
        // become H·E⁻¹, and the eyes end at H, like the camera.
        arms.Transform.Rotation *= Quaternion.Conjugate(eyes.Rotation) * head.Transform.Rotation;
        // Must follow the rotation, which swings EyePoint around the arms' origin. The position
        // read here is the turned one, so the shift closes exactly the gap that is left.
        arms.Transform.Position += head.Transform.Position - eyes.Position;

        SceneObject weapon = Assets.Load<Model>("models/weapons/M4.glb").Place("Weapon", arms.FindBelow("WeaponSocket"), Layers.FirstPerson);
        weapon.FindBelow("SightLense")!.Active = false;
        // A child of the head, so it shares the main camera's pose, but its field of view stays 50
        // whatever the view has. The near plane of 0.02 keeps arms this close to the eye from
        // being cut off.
        new SceneObject("First-person camera", head).Add(
            new Camera { FieldOfView = 50, Order = 1, Near = 0.02f, Far = 5, LayerMask = 1 << Layers.FirstPerson });
    }

    sealed record View(string Name, Vector3 Eye, Vector3 Target, float FieldOfView, bool HasArms = false, bool IsClose = false);

    /// <summary>
    /// MotionX, MotionY and Stance go unchanged to the animator parameters of the same names; a
    /// soldier who gives none has no motion and Stance 1.
    /// </summary>
    sealed record Soldier(string Model, Vector3 Position, float Yaw, float MotionX = 0, float MotionY = 0, float Stance = 1);
}
