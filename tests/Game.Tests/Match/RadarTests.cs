using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Match.Spawning;
using Quorvane.Zandrove.Tests.Player;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match;

public sealed class RadarTests
{
    /// <summary>The second client of a side knows of an enemy only what the first one tells.</summary>
    [Fact]
    public void A_side_knows_where_an_enemy_was_seen_last()
    {
        using var room = new PlayersInRoom(3);
        PlayerController spotter = room.Join(0, Team.Tr);
        PlayerController mate = room.Join(1, Team.Tr);
        PlayerController enemy = room.Join(2, Team.Ct);
        room.RunUntil(() => room.Copy(0, enemy) != null && room.Copy(1, enemy) != null && room.Copy(2, spotter) != null);
        for (int i = 0; i < 3; i++)
        {
            using World.Scope scope = room[i].Enter();
            ((MatchPrefabPool)RelayNetwork.Pool!).RegisterSingle<RadarManager>();
        }

        room.In(0, () => RelayNetwork.Client.InstantiateRoomObject(nameof(RadarManager), Vector3.Zero, Quaternion.Identity, null));
        room.RunUntil(() => Enumerable.Range(0, 3).All(i => room.In(i, () => RadarManager.Exists)));
        Transform eyes = room.In(0, () =>
        {
            Camera camera = new SceneObject("Eyes").Add(new Camera());
            OcclusionControl.Instance.SetCamera(camera);
            return camera.Transform;
        });
        using (room[1].Enter())
        {
            OcclusionControl.Instance.SetCamera(new SceneObject("Eyes").Add(new Camera()));   // looks past the enemy
            RadarManager.Instance.SetViewer(mate);
        }

        Look(-Vector3.UnitZ);
        Assert.Empty(Seen());
        Look(Vector3.UnitZ);
        Assert.Equal([enemy.OwnerId], Seen());
        Look(-Vector3.UnitZ);
        Assert.Empty(Seen());
        Assert.Equal([enemy.OwnerId], room.In(1, () => RadarManager.Instance.GetState(5).LostBlips.Keys.Select(p => p.ActorNumber).ToArray()));

        void Look(Vector3 way)
        {
            using (room[0].Enter())
                eyes.SetPose(enemy.Transform.Position - (Vector3.UnitZ * 6) + Vector3.UnitY, Rotations.Look(way, Vector3.UnitY));
            room.Play(enemy, 0.6, new PlayerInput(), () => room.In(1, () => RadarManager.Instance.GetState(5)));
        }

        int[] Seen() => room.In(1, () => RadarManager.Instance.GetState(5).SpottedEnemies.Select(p => p.ActorNumber).ToArray());
    }
}
