using System.Numerics;
using Microsoft.Extensions.Logging;
using Quorvane.Engine;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>
/// Lets somebody shoot and somebody die in a world that nobody sees. Code is compiled when it runs first; without this, the picture
/// stands still for a tenth of a second at the first shot of a match, and again at the first death.
/// </summary>
public static class FightRehearsal
{
    const float FrameTime = 1f / 60;
    const float SecondsOfFire = 0.5f;
    const float SecondsOfFall = 1;

    /// <summary>Takes a while, so call it beside the game's own thread. A failure is logged: then the first shot is a slow one.</summary>
    public static void Run(ILogger log)
    {
        try
        {
            using var world = new World(new WorldOptions { Name = nameof(FightRehearsal), Log = log });
            using World.Scope scope = world.Enter();
            Layers.SetUp(world.Physics);
            AddBox(new Vector3(0, -0.1f, 0), new Vector3(20, 0.2f, 20));
            AddBox(new Vector3(0, 2, 5), new Vector3(20, 4, 0.2f));
            var characters = ResourceUtil.LoadRequired<PlayerCharacters>("data/characters/ct.json");
            Model character = CharacterKeys.LoadCharacterModels(characters)[characters.Skins[0]];
            Shoot(world, character);
            Fall(world, character, characters);
        }
        catch (Exception e)
        {
            log.LogError(e, "Nobody could shoot or fall before the match");
        }
    }

    static void AddBox(Vector3 center, Vector3 size)
    {
        var box = new SceneObject("Box") { Layer = Layers.Bullet };
        box.Transform.Position = center;
        box.Add(new BoxCollider { Size = size, Surface = SurfaceTags.TagOf(SurfaceType.Concrete) });
    }

    static void Shoot(World world, Model character)
    {
        EffectsBootstrap.InitializeAll(new SceneObject("Eyes").With(new MainCamera()).Add(new Camera()), "square");
        WeaponManager.Instance.Initialize([WeaponResources.LoadParameters(WeaponId.AKR)], 1);
        PlayerController shooter = PlayerTemplate.Build();
        shooter.SetUp(PlayerTemplate.PlaceModel(character, "Character", Layers.Default), PlayerTemplate.PlaceModel(Assets.Load<Model>("models/arms/ct.glb"), "Arms", Layers.FirstPerson));
        shooter.Initialize(Team.Ct);
        shooter.SwitchToFirstPerson();
        WeaponController gun = WeaponManager.Instance.Get(WeaponId.AKR, 0);
        shooter.Weaponry.SetWeapon(gun, WeaponTakeMode.SetAndTake);
        float ready = gun.Parameters is GunParameters { TakeDuration: var seconds } ? seconds : 0;
        for (float time = 0; time < ready + SecondsOfFire; time += FrameTime)
        {
            shooter.ApplyInput(new PlayerInput { Fire = time > ready }, FrameTime);
            world.Step(FrameTime);
        }
    }

    static void Fall(World world, Model character, PlayerCharacters characters)
    {
        RagdollManager.Instance.CreatePools(characters, characters, countPerKey: 1);
        BipedMap soldier = PlayerTemplate.PlaceModel(character, "Soldier", Layers.Default);
        var hit = new HitData { Direction = Vector3.UnitZ, Hits = [new HitboxHit(default, default, 100, 100, 0, BoneId.Spine2, false)] };
        RagdollManager.Instance.Simulate(new RagdollSpawnInfo(1, Team.Ct, characters.Skins[0], soldier, Vector3.UnitZ), hit);
        for (float time = 0; time < SecondsOfFall; time += FrameTime)
            world.Step(FrameTime);
    }
}
