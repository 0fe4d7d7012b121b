/*
 * Registers a playable shooting range and three stages for looking at soldiers that fall, step or
 * aim. The range picks its relay first, then places the player and adds simulated targets, each a
 * client in its own world that Stroller moves to and fro. The stages need no relay: they place a
 * camera and leave the rest to one component. PlacePlayer can also be called from elsewhere for a
 * range with a player in it.
 */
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
    const int Targets = 4;

    static readonly LineQuality Line = new(0.03, 0.05, 0.01);

    /// <param name="relayPort">Of the relay that the game runs already; without it, a relay in memory serves the range.</param>
    public static void Register(int? relayPort = null)
    {
        Scenes.Register("Range", scene => Build(scene.World, relayPort));
        Scenes.Register("Falling Bodies", _ => BuildStage());
        Scenes.Register("Stepping Soldiers", static _ => BuildSteps());
        Scenes.Register("Aiming Soldiers", static _ => BuildAim());
    }

    /// <summary>For keyboard and mouse. The targets run to and fro behind the boards, fall, and come again.</summary>
    static void Build(World world, int? relayPort)
    {
        // Each client's transport runs on the clock of its own world, which is why the world is
        // handed in.
        Func<World, ITransport> createLine = static other => new UdpTransport(other.Clock);
        // Without a port, the player and all targets must get their lines from this one relay, or
        // they would not meet. The player's client is installed before PlacePlayer adds the
        // LevelTesting.
        if (relayPort == null)
        {
            var relay = new MemoryRelay(new RelayServerOptions(), world.Clock, seed: 1, Line, world.Log);
            world.AddTurn(FrameStage.BeforeDraw, _ => relay.Step());
            createLine = _ => relay.CreateLine();
            RelayNetwork.Install(new RelayClient(createLine(world), world.Clock, world.Log) { UserId = "shooter" });
        }

        // Player and targets both start from these, so Version and RelayPort agree between them;
        // the teams are set apart below.
        var options = new LevelTestOptions { Version = "range", RelayPort = relayPort ?? 0 };
        new SceneObject("Controls").Add(new PracticeControls());
        SceneObject level = PlacePlayer(options with { Team = Team.Tr }).Owner;
        // BuildGround takes the place of a level in the targets' worlds. Their ground is
        // invisible, since only this world is looked at.
        level.Add(new SimulatedPlayers
        {
            Count = Targets,
            Options = options with { Team = Team.Ct },
            CreateLine = createLine,
            CreateMind = static () => new Stroller(),
            BuildGround = static () => ShootingRange.Build(visible: false),
        });
    }

    static void BuildStage()
    {
        ShootingRange.Build(visible: true);
        var eyes = new SceneObject("Eyes");
        eyes.Transform.Position = new Vector3(0, 1.6f, -10);
        eyes.Transform.LookAt(new Vector3(0, 0.75f, 4));
        eyes.Add(new Camera { FieldOfView = 15, Background = new Color(190, 214, 228) });
        var stage = new SceneObject("Stage");
        // At the same depth as the point the camera looks at; with so narrow a view, the two have
        // to move together.
        stage.Transform.Position = new Vector3(0, 0, 4);
        stage.Add(new FallingBodies());
    }

    static void BuildSteps()
    {
        var eyes = new SceneObject("Eyes").With(new MainCamera());
        eyes.Transform.Position = new Vector3(0, 3.1f, -24);
        eyes.Add(new Camera { FieldOfView = 16, Background = new Color(190, 214, 228) });
        new SceneObject("Stage").Add(new SteppingSoldiers());
    }

    static void BuildAim()
    {
        const float distance = 7;
        var eyes = new SceneObject("Eyes").With(new MainCamera());
        eyes.Add(new Camera { FieldOfView = 20, Background = new Color(190, 214, 228) });
        // The camera gets no position here: the component receives its transform and the distance.
        new SceneObject("Stage").Add(new AimingSoldiers { Eyes = eyes.Transform, Distance = distance });
    }

    /// <summary>The range with a player's cameras, and the player as soon as there is a room.</summary>
    public static LevelTesting PlacePlayer(LevelTestOptions options)
    {
        ShootingRange.Build(visible: true);
        Camera eyes = new SceneObject("Eyes").With(new MainCamera()).Add(new Camera { LayerMask = ~(1 << Layers.FirstPerson), Background = new Color(190, 214, 228) });
        // The two masks complement each other: the main camera leaves out the first-person layer
        // and this one draws nothing else. Its near plane of 0.02 keeps arms and weapon from being
        // cut off close to the eye.
        Camera arms = new SceneObject("ArmsCamera").Add(new Camera { Order = 1, Near = 0.02f, Far = 5, LayerMask = 1 << Layers.FirstPerson });
        // These weapons replace any that the caller's options name.
        return new SceneObject("LevelTest").Add(new LevelTesting { Options = options with { Weapons = [WeaponId.AKR, WeaponId.G22] }, MainCamera = eyes, FpsCamera = arms });
    }

    sealed class Stroller : Component
    {
        public override void Update(float seconds)
        {
            // There is no local player until the client has joined, and until then nothing moves.
            // Afterwards the direction changes every 4 s of simulation time: at 9 s the remainder
            // is 1 and MoveX is 1, at 13 s it is 5 and MoveX is -1.
            if (PlayerManager.Instance.LocalPlayer is { } player)
                player.ApplyInput(new PlayerInput { MoveX = player.SimulationTime % 8 < 4 ? 1 : -1 }, seconds);
        }
    }
}
