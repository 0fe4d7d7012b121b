/*
 * Runs two simulated players over one relay in memory and lets two puppets repeat the first of
 * them: one as its own client has it, the other as the second client sees it. SimulatedPlayers
 * steps both worlds, and Puppeteer then takes a Pose from each and puts it on a puppet. The copy
 * lags behind, so the player's own poses wait in a queue until the copy's playback has reached
 * their time. Thus differences between the puppets come from the line and the playback, not from
 * the delay.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.RelayServer;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tools;

namespace Quorvane.Zandrove.App.TestLevel;

/// <summary>
/// The same moments of one player side by side: on the left as their own client had them, on the right as another client shows
/// them over a bad line. Both walk about in worlds of their own; two puppets repeat their bones.
/// </summary>
static class PlayerAndCopyScene
{
    /// <summary>Together 80 ms of delay, 20 ms more or less, and 3 % loss.</summary>
    static readonly LineQuality Line = new(0.03, 0.05, 0.015);

    public static void Register() => Scenes.Register("Player And Copy", Build);

    static void Build(Scene scene)
    {
        World world = scene.World;
        var relay = new MemoryRelay(new RelayServerOptions(), world.Clock, seed: 1, Line, world.Log);
        // Both clients get their lines from this relay, and nothing else here steps it: without
        // this turn it would stand still.
        world.AddTurn(FrameStage.BeforeDraw, _ => relay.Step());

        var eyes = new SceneObject("Eyes");
        eyes.Transform.Position = new Vector3(0, 1.3f, 4.4f);
        eyes.Transform.LookAt(new Vector3(0, 0.92f, 0));
        eyes.Add(new Camera { FieldOfView = 32, Background = new Color(206, 220, 228) });
        new SceneObject("Players").Add(new Puppeteer
        {
            Players = new SceneObject("Worlds").Add(new SimulatedPlayers { Count = 2, Options = new LevelTestOptions(), CreateLine = _ => relay.CreateLine() }),
            Own = PlacePuppet(new Vector3(0.8f, 0, 0)),
            Copy = PlacePuppet(new Vector3(-0.8f, 0, 0)),
        });
    }

    static BipedMap PlacePuppet(Vector3 place)
    {
        BipedMap puppet = PlayerTemplate.PlaceModel(Assets.Load<Model>("models/characters/ct_trooper.glb"), "Puppet", Layers.Default);
        // Show takes the puppet's position for the point between the feet in every frame, so
        // placing it once is enough.
        puppet.Transform.Position = place;
        return puppet;
    }

    sealed class Puppeteer : Component
    {
        /// <summary>
        /// Oldest first. Times are those of the player's own simulation, which the copy's playback
        /// time is compared with.
        /// </summary>
        readonly Queue<(float Time, Pose Pose)> past = new();

        public required SimulatedPlayers Players { get; init; }

        public required BipedMap Own { get; init; }

        public required BipedMap Copy { get; init; }

        public override void LateUpdate(float seconds)
        {
            // World 0 owns the player and world 1 watches, so there must be two worlds. Until the
            // player has spawned and the watcher knows of it, nothing is recorded and the puppets
            // stay as they are.
            if (PlayerOf(Players.Worlds[0]) is not { } own || CopyOf(own, Players.Worlds[1]) is not { } copy)
                return;
            // Added before anything is taken out, so the queue holds at least one pose when it is
            // read below.
            past.Enqueue((own.SimulationTime, Pose.Of(own)));
            CharacterPlayer playback = copy.Require<CharacterPlayer>();
            float shown = playback.PlaybackTime - playback.Settings.Delay;
            // Leaves the first pose that is not older than the moment shown. With 9.90 to be shown
            // and 9.88, 9.89 and 9.91 waiting, 9.91 stays in front. If all are older, the newest
            // remains.
            while (past.Count > 1 && past.Peek().Time < shown)
                past.Dequeue();
            past.Peek().Pose.Show(Own);
            Pose.Of(copy).Show(Copy);
        }

        static PlayerController? PlayerOf(World world)
        {
            using World.Scope scope = world.Enter();
            return PlayerManager.Instance.LocalPlayer;
        }

        static PlayerController? CopyOf(PlayerController player, World world)
        {
            using World.Scope scope = world.Enter();
            // Both clients are in one room, so the owner's id from one world finds the same player
            // in the other.
            return PlayerManager.Instance.GetPlayer(player.OwnerId);
        }
    }

    /// <summary>Turns of all bones, and where the hips are above the feet. Everybody looks to the camera's left.</summary>
    sealed record Pose(Quaternion[] Bones, Vector3 Hips)
    {
        const float Yaw = 120;

        /// <summary>
        /// Show finds a bone's turn by its number, while this list follows the sorted values of
        /// BoneId. The two agree only as long as those values run from 0 without gaps.
        /// </summary>
        public static Pose Of(PlayerController player)
        {
            // For a unit quaternion the conjugate is the inverse. It takes the player's own
            // heading out of each bone, so both puppets face the same way wherever the player
            // runs.
            Quaternion back = Quaternion.Conjugate(player.Transform.Rotation);
            BipedMap map = player.BipedMap!;
            return new Pose(
                [.. Enum.GetValues<BoneId>().Select(b => back * map.RequireBone(b).Rotation)],
                player.Transform.InversePoint(map.RequireBone(BoneId.Hip).Position));
        }

        public void Show(BipedMap puppet)
        {
            Quaternion turn = Rotations.FromAngles(0, Yaw);
            // Only the hips get a position; the other bones get turns alone.
            puppet.RequireBone(BoneId.Hip).Position = puppet.Transform.Position + Vector3.Transform(Hips, turn);
            foreach (BoneId bone in FromTheHipsOut)
                puppet.RequireBone(bone).Rotation = turn * Bones[(int)bone];
        }

        /// <summary>A bone keeps its turn only when those above it have theirs.</summary>
        static readonly System.Collections.Immutable.ImmutableArray<BoneId> FromTheHipsOut =
        [
            BoneId.Hip, BoneId.Spine1, BoneId.Spine2, BoneId.Neck, BoneId.Head,
            BoneId.LeftShoulder, BoneId.LeftUpperarm, BoneId.LeftForearm, BoneId.LeftHand, BoneId.LeftThumb0,
            BoneId.RightShoulder, BoneId.RightUpperarm, BoneId.RightForearm, BoneId.RightHand, BoneId.RightThumb0,
            BoneId.LeftThigh, BoneId.LeftCalf, BoneId.LeftFoot, BoneId.RightThigh, BoneId.RightCalf, BoneId.RightFoot,
        ];
    }
}
