using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Tools;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.App.TestLevel;

/// <summary>The shooting range through the eyes of a player, with others for targets, over a relay in memory.</summary>
static class ShootingRangeScene
{
    static readonly LineQuality line = new(0.03, 0.05, 0.01);

    public static void Register()
    {
        Scenes.Register("Range", scene => Build(scene, []));
        Scenes.Register("Falling Bodies", _ =>
        {
            ShootingRange.Build(visible: true);
            var eyes = new SceneObject("Eyes");
            eyes.Transform.Position = new Vector3(0, 2.2f, -3.2f);
            eyes.Transform.LookAt(new Vector3(0, 0.4f, 4));
            eyes.Add(new Camera { Background = new Color(190, 214, 228) });
            var stage = new SceneObject("Stage");
            stage.Transform.Position = new Vector3(0, 0, 4);
            stage.Add(new FallingBodies());
        });
        Scenes.Register("Range Burst", scene => Build(scene, [(1, default), (1, new() { Fire = true }), (0.5f, default), (3, new() { Reload = true })]));
    }

    static void Build(Scene scene, (float Seconds, PlayerInput Input)[] script)
    {
        World world = scene.World;
        var relay = new MemoryRelay(new RelayServerOptions(), world.Clock, seed: 1, line, world.Log);
        world.AddTurn(FrameStage.BeforeDraw, _ => relay.Step());
        RelayNetwork.Install(new RelayClient(relay.CreateLine(), world.Clock, world.Log) { UserId = "shooter" });
        PlacePlayer(Team.Tr).Owner.Add(new Actor { Script = script });
    }

    /// <summary>The range with a player's cameras, and the player as soon as there is a room.</summary>
    public static LevelTesting PlacePlayer(Team team)
    {
        ShootingRange.Build(visible: true);
        Camera eyes = new SceneObject("Eyes").With(new MainCamera()).Add(new Camera { LayerMask = ~(1 << Layers.FirstPerson), Background = new Color(190, 214, 228) });
        Camera arms = new SceneObject("ArmsCamera").Add(new Camera { Order = 1, Near = 0.02f, Far = 5, LayerMask = 1 << Layers.FirstPerson });
        return new SceneObject("LevelTest").Add(new LevelTesting { Options = new LevelTestOptions { Team = team }, MainCamera = eyes, FpsCamera = arms });
    }

    sealed class Actor : Component
    {
        int step;
        float elapsed;

        public required (float Seconds, PlayerInput Input)[] Script { get; init; }

        public override void Update(float seconds)
        {
            if (!PlayerManager.IsCreated || PlayerManager.Instance.LocalPlayer is not { } player)
                return;
            if (player.Weaponry.Weapons.Count == 1)
                player.Weaponry.GiveWeapon(WeaponId.AKR, WeaponTakeMode.SetAndTake);
            PlayerInput input = step < Script.Length ? Script[step].Input : default;
            elapsed += seconds;
            player.ApplyInput(input, seconds);
            if (step >= Script.Length || elapsed < Script[step].Seconds)
                return;
            step++;
            elapsed = 0;
        }
    }
}
