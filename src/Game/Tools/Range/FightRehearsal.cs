using System.Numerics;
using Microsoft.Extensions.Logging;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Match;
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
            WeaponController gun = Shoot(world, character);
            var hit = new HitData
            {
                Direction = Vector3.UnitZ,
                WeaponId = gun.Id,
                Hits = [new HitboxHit(default, default, 100, 100, 0, BoneId.Spine2, false), new HitboxHit(default, default, 100, 100, 0, BoneId.Head, true)],
            };
            Judge(world, hit);
            Fall(world, character, characters, hit, gun);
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

    static WeaponController Shoot(World world, Model character)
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

        return gun;
    }

    /// <summary>What every client works out of a hit that another one has sent: two players hurt somebody, and one of them kills.</summary>
    static void Judge(World world, HitData sent)
    {
        const int killer = 2, helper = 3, damage = 50;
        if (!NetRecord.TryRead(NetRecord.ToBytes(sent), out HitData? hit))
            throw new InvalidDataException("A hit can't be read as it was written.");
        using var relay = new RelayClient(new UdpTransport(world.Clock, hasThreads: false), world.Clock, world.Log);
        RelayPlayer victim = relay.LocalPlayer;
        ArmorRule.Apply(hit.Hits, victim.GetArmor(), victim.HasHelmet());
        victim.AddDamage(killer, damage);
        victim.AddDamage(helper, damage);
        victim.FindAssistant(killer, damage);
        foreach (CharacterImpact impact in Enum.GetValues<CharacterImpact>())
            CharacterImpactsEmitter.Instance.Emit(new Vector3(0, 1, 2), hit.Direction, impact, Team.Ct, isFirstPerson: true);
    }

    static void Fall(World world, Model character, PlayerCharacters characters, HitData hit, WeaponController gun)
    {
        FallenWeapons.Instance.CreatePool();
        FallenWeapons.Instance.Drop(gun, default, Vector3.UnitZ);
        RagdollManager.Instance.CreatePools(characters, characters, countPerKey: 1);
        BipedMap soldier = PlayerTemplate.PlaceModel(character, "Soldier", Layers.Default);
        RagdollManager.Instance.Simulate(new RagdollSpawnInfo(1, Team.Ct, characters.Skins[0], soldier, Vector3.UnitZ), hit);
        for (float time = 0; time < SecondsOfFall; time += FrameTime)
            world.Step(FrameTime);
    }
}
