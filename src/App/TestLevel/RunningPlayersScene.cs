/*
 * Shows ten simulated players in the square, from a fixed camera or from one that follows them.
 * Build makes the relay, joins it as a watcher, builds the level and starts the players, whose
 * clients use the same relay. It returns the camera's object, to which the close scene adds a
 * Follower.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Tools;

namespace Quorvane.Zandrove.App.TestLevel;

/// <summary>Ten simulated players run about in the square, over a relay in memory; this world only watches them.</summary>
static class RunningPlayersScene
{
    const int Players = 10;

    /// <summary>Delay of a usual line, in seconds.</summary>
    static readonly LineQuality Line = new(0.03, 0.05, 0.01);

    public static void Register()
    {
        Scenes.Register("Running Players", scene => Build(scene, new(4.5f, 8.5f, -20), new(-3, 0, 8)));
        Scenes.Register("Running Players Close", scene => Build(scene, new(0, 2, 0), new(0, 1, 5)).Add(new Follower()));
    }

    static SceneObject Build(Scene scene, Vector3 eye, Vector3 target)
    {
        World world = scene.World;
        var relay = new MemoryRelay(new RelayServerOptions(), world.Clock, seed: 1, Line, world.Log);
        world.AddTurn(FrameStage.BeforeDraw, _ => relay.Step());
        // The watcher is a client too: the players it shows come to it over the relay, as they
        // would to any other.
        RelayNetwork.Install(new RelayClient(relay.CreateLine(), world.Clock, world.Log) { UserId = "watcher" });

        LevelObjects.Build("square");
        var head = new SceneObject("Head");
        head.Transform.Position = eye;
        head.Transform.LookAt(target);
        head.With(new Camera { LayerMask = ~(1 << Layers.FirstPerson) }).Add(new MainCamera());

        // The players can share these options, because SimulatedPlayers turns IsInspector off for
        // its own worlds.
        var options = new LevelTestOptions { IsInspector = true };
        new SceneObject("LevelTest")
            .With(new LevelTesting { Options = options })
            .Add(new SimulatedPlayers { Count = Players, Options = options, CreateLine = _ => relay.CreateLine() });
        return head;
    }

    /// <summary>Walks beside one player after the other.</summary>
    sealed class Follower : Component
    {
        const float SecondsEach = 6;
        const float Distance = 3.2f;

        float seconds;
        int chosen;

        public override void LateUpdate(float frame)
        {
            // Sorted, so that the chosen index means the same player from frame to frame. Somebody
            // who joins or leaves can still shift it.
            PlayerController[] players = [.. PlayerManager.Instance.RemotePlayers.OrderBy(p => p.OwnerId)];
            if (players.Length == 0)
                return;
            seconds += frame;
            if (seconds > SecondsEach)
            {
                seconds = 0;
                chosen++;
            }

            // The count only grows, and the remainder brings it into range: with ten players, 12
            // picks index 2. The point is 1 above the player's position.
            Vector3 body = players[chosen % players.Length].Transform.Position + new Vector3(0, 1, 0);
            // A fixed direction in the world, whichever way the player faces. Length 1 makes
            // Distance and the ray's hit distance use the same measure.
            Vector3 side = Vector3.Normalize(new Vector3(0.8f, 0.25f, -0.6f));
            bool isBlocked = World.Physics.CastRay(body, side, Distance, out RayHit hit, (int)Layers.BulletMask);
            // Stays 0.2 in front of whatever the ray meets: a hit at 1.5 puts the camera at 1.3
            // instead of 3.2.
            Transform.Position = body + (side * (isBlocked ? hit.Distance - 0.2f : Distance));
            Transform.LookAt(body);
        }
    }
}
