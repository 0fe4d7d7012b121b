using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Tools;

/// <summary>A level with ten soldiers and first-person arms, to look at from several places and to measure.</summary>
public static class StageScene
{
    [SharedByWorlds("Constant.")]
    static readonly (string Name, Vector3 Eye, Vector3 Target, float FieldOfView, bool HasArms)[] Views =
    [
        ("Stage", new(-2.6f, 1.62f, 9.6f), new(5.5f, 1.35f, -3), 60, true),
        ("Stage Terrace", new(6.6f, 4.6f, -13.2f), new(-6, 0.6f, 4), 58, false),
        ("Stage Portrait", new(4.9f, 1.5f, 5.6f), new(2.4f, 1.3f, 1.2f), 38, false),
        ("Stage House", new(-11.3f, 1.6f, 12.6f), new(-8.8f, 1.4f, 3), 66, true),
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
        foreach (var (name, eye, target, fieldOfView, hasArms) in Views)
            Scenes.Register(name, _ => Build(eye, target, fieldOfView, hasArms, name.EndsWith("Portrait", StringComparison.Ordinal) ? Pair : Crowd));
    }

    static void Build(Vector3 eye, Vector3 target, float fieldOfView, bool hasArms, Soldier[] soldiers)
    {
        new SceneObject("Level").Add(new LevelRenderer { Level = BakedLevel.Load(AssetFolder.PathOf("levels/square")) });

        AnimatorAsset body = AnimatorAsset.Load(AssetFolder.PathOf("data/animators/soldier.json"), LoadModel);
        Model rifle = LoadModel("models/weapons/w_rifle_tp.glb");
        var models = soldiers.Select(s => s.Model).Distinct().ToDictionary(m => m, m => LoadModel($"models/characters/{m}.glb"));
        foreach (Soldier soldier in soldiers)
            Place(soldier, models[soldier.Model], rifle, body);

        var head = new SceneObject("Head");
        head.Transform.Position = eye;
        head.Transform.LookAt(target);
        head.Add(new Camera { FieldOfView = fieldOfView, LayerMask = ~(1 << Layers.FirstPerson) });
        head.Add(new FreeCamera());
        if (hasArms)
            PlaceArms(head);
    }

    static void Place(Soldier soldier, Model model, Model weapon, AnimatorAsset body)
    {
        SceneObject item = model.Place(soldier.Model);
        item.Transform.SetPose(soldier.Position, Rotations.FromAngles(0, soldier.Yaw));
        item.Add(new ContactShadow());
        Animator animator = item.Add(new Animator { Asset = body });
        animator.SetFloat(Animator.Hash("MotionX"), soldier.MotionX);
        animator.SetFloat(Animator.Hash("MotionY"), soldier.MotionY);
        animator.SetFloat(Animator.Hash("Stance"), soldier.Stance);
        weapon.Place("Weapon", item.FindBelow("WeaponSocket"));
    }

    static void PlaceArms(SceneObject head)
    {
        // The clips are made for an eye at this place of the body.
        var eye = new Vector3(0, 1.62f, 0.05f);
        SceneObject arms = LoadModel("models/arms/ct.glb").Place("Arms", head, Layers.FirstPerson);
        arms.Transform.LocalPosition = -eye;
        arms.Add(new Animator { Asset = AnimatorAsset.Load(AssetFolder.PathOf("data/animators/stage-arms.json"), LoadModel) });
        SceneObject weapon = LoadModel("models/weapons/w_rifle.glb").Place("Weapon", arms.FindBelow("WeaponSocket"), Layers.FirstPerson);
        weapon.FindBelow("SightLense")!.Active = false;
        new SceneObject("First-person camera", head).Add(
            new Camera { FieldOfView = 50, Order = 1, Near = 0.02f, Far = 5, LayerMask = 1 << Layers.FirstPerson });
    }

    static Model LoadModel(string path) => Model.Load(AssetFolder.PathOf(path));

    sealed record Soldier(string Model, Vector3 Position, float Yaw, float MotionX = 0, float MotionY = 0, float Stance = 1);
}
