using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>
/// Somebody of each side who holds any weapon at any moment of anything that is done with it, seen through their eyes or from
/// in front of them. Whoever sets <see cref="Shown"/> sees it in the next frame.
/// </summary>
public sealed class WeaponStage : Component
{
    /// <summary>From where others look at the holder: right, up and forward of the feet.</summary>
    static readonly Vector3 Watcher = new(1.05f, 1.45f, 1.75f);

    /// <summary>Where the bomb lies that the kit is for.</summary>
    static readonly Vector3 BeforeFeet = new(0, 0.095f, 0.95f);

    readonly Dictionary<Team, PlayerController> players = [];
    WeaponMoment? applied;
    PlayerController? player;
    Camera eyes = null!;
    Camera arms = null!;
    SceneObject bomb = null!;
    PlayerController? worker;

    public WeaponMoment Shown { get; set; } = new() { Weapon = WeaponId.AKR };

    public Vector3 Place { get; init; }

    public float Yaw { get; init; }

    /// <summary>The weapon in hand, from the first frame on.</summary>
    public WeaponController? Weapon => player?.Weaponry.CurrentWeapon;

    /// <summary>Seconds that the action takes.</summary>
    public float ActionSeconds => player?.BodyAnim.Animator.CurrentState(1) is { Length: > 0 } state ? state.Length : 1;

    bool IsAtBomb => Shown.Weapon == WeaponId.DefuseKit || Shown is { Weapon: WeaponId.Bomb, Action: "Action" };

    /// <summary>Whether this weapon can be handled so.</summary>
    public bool Knows(string action) => player!.BodyAnim.Animator.Play(Animator.Hash(action, Shown.Weapon.ToString()), 1);

    public override void Start()
    {
        WeaponManager.Instance.InitializeAll();
        players[Team.Ct] = Build("ct_trooper", "ct", Team.Ct);
        players[Team.Tr] = Build("tr_nomad", "tr", Team.Tr);
        bomb = Assets.Load<Model>("models/weapons/Bomb.glb").Place("Bomb");
        Vector3 middle = bomb.GetBelow<MeshRenderer>()!.Bounds.Centre with { Y = 0 };
        bomb.Transform.SetPose(players[Team.Ct].Transform.Point(BeforeFeet - middle), Rotations.FromAngles(0, Yaw));
        eyes = new SceneObject("Eyes").With(new MainCamera()).Add(new Camera { LayerMask = ~(1 << Layers.FirstPerson) });
        arms = new SceneObject("ArmsCamera").Add(new Camera { Order = 1, Near = 0.02f, Far = 5, LayerMask = 1 << Layers.FirstPerson });
    }

    public override void Update(float seconds)
    {
        if (applied == null || (applied with { Action = Shown.Action, Time = Shown.Time }) != Shown || IsAtBomb != (worker != null))
            Apply();
        bool aims = Weapon is GunController { CurrentAimState: not AimState.NotAiming };
        Work();
        player!.ApplyInput(new PlayerInput { Aim = aims != (Shown.Action == "Aim") }, seconds);
        Play();
    }

    /// <summary>Arms are hidden until they hold the weapon in hand, and a kit is none: so they take that one first.</summary>
    void Play()
    {
        Animator animator = player!.BodyAnim.Animator;
        if (Weapon is { } held && held.Id != Shown.Weapon && player.BodyAnim.IsWeaponAnimationPending(held.Name))
            animator.Play(Animator.Hash("Idle", held.Name), 1);
        else
            animator.Play(Animator.Hash(Shown.Action, Shown.Weapon.ToString()), 1, Shown.Time);
    }

    /// <summary>Who defuses or plants the bomb kneels before it.</summary>
    void Work()
    {
        PlayerController? next = IsAtBomb ? player : null;
        if (next == worker)
            return;
        worker?.Aim.WorkOn(null);
        next?.Aim.WorkOn(next.Transform.Point(BeforeFeet));
        worker = next;
    }

    PlayerController Build(string character, string sleeves, Team side)
    {
        PlayerController made = PlayerTemplate.Build();
        made.Transform.SetPose(Place, Rotations.FromAngles(0, Yaw));
        BipedMap armsMap = PlayerTemplate.PlaceModel(CharacterKeys.LoadArms(sleeves), "Arms", Layers.FirstPerson);
        armsMap.Owner.GetBelow<SkinnedMeshRenderer>(includeInactive: true)!.Material = CharacterKeys.LoadArmsMaterial(Settings.Video.QualityLevel.High);
        made.SetUp(PlayerTemplate.PlaceModel(Assets.Load<Model>($"models/characters/{character}.glb"), "Character", Layers.Default), armsMap);
        made.Initialize(side);
        return made;
    }

    void Apply()
    {
        foreach (PlayerController other in players.Values)
        {
            other.ReleaseCameras();
            other.SetCharacterVisible(false);
        }

        player = players[Shown.Side];
        if (Shown.View == ViewMode.FPS)
        {
            player.SwitchToFirstPerson();
            player.SetMainCamera(eyes);
            player.SetFpsCamera(arms);
            eyes.FieldOfView = 60;
        }
        else
        {
            player.SwitchToThirdPerson();
            float height = IsAtBomb ? 0.55f : 1.25f;
            eyes.Transform.Position = player.Transform.Point(IsAtBomb ? Watcher * 1.5f : Watcher);
            eyes.Transform.LookAt(player.Transform.Point(new Vector3(0.1f, height, IsAtBomb ? 0.4f : 0.1f)));
            eyes.FieldOfView = 32;
        }

        player.SetCharacterVisible(true);
        bomb.Active = Shown.Weapon == WeaponId.DefuseKit;
        player.Weaponry.Kit?.SetInHand(false);
        player.Weaponry.SetWeapon(WeaponManager.Instance.Get(Shown.Weapon, Shown.SkinId), WeaponTakeMode.SetAndTake);
        if (Shown.Weapon == WeaponId.DefuseKit)
            player.Weaponry.Kit!.SetInHand(true);
        applied = Shown;
    }

}
