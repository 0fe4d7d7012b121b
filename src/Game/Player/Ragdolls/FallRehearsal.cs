using System.Numerics;
using Microsoft.Extensions.Logging;
using Quorvane.Engine;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Player;

/// <summary>
/// Lets somebody die in a world that nobody sees. All that a falling body runs is compiled when it runs first; without this, the
/// picture stands still for a tenth of a second at the first death of a match.
/// </summary>
public static class FallRehearsal
{
    const int Frames = 60;

    /// <summary>Takes a while, so call it beside the game's own thread. A failure is logged: then the first death is a slow one.</summary>
    public static void Run(ILogger log)
    {
        try
        {
            using var world = new World(new WorldOptions { Name = nameof(FallRehearsal), Log = log });
            using World.Scope scope = world.Enter();
            Layers.SetUp(world.Physics);
            new SceneObject("Floor") { Layer = Layers.Bullet }.Add(new BoxCollider { Size = new Vector3(20, 0.2f, 20) });
            var characters = ResourceUtil.LoadRequired<PlayerCharacters>("data/characters/ct.json");
            RagdollManager.Instance.CreatePools(characters, characters, countPerKey: 1);
            string skin = characters.Skins[0];
            BipedMap soldier = PlayerTemplate.PlaceModel(CharacterKeys.LoadCharacterModels(characters)[skin], "Soldier", Layers.Default);
            var hit = new HitData { Direction = Vector3.UnitZ, Hits = [new HitboxHit(default, default, 100, 100, 0, BoneId.Spine2, false)] };
            RagdollManager.Instance.Simulate(new RagdollSpawnInfo(1, Team.Ct, skin, soldier, Vector3.UnitZ), hit);
            for (int i = 0; i < Frames; i++)
                world.Step(1f / Frames);
        }
        catch (Exception e)
        {
            log.LogError(e, "Nobody could fall before the match");
        }
    }
}
