/*
 * Checks the shared radar with three clients in one simulated room: the camera of client 0 does
 * the spotting, client 1 reads the result, client 2 moves the enemy. The constructor joins the
 * players, registers the radar prefab in the three worlds, makes the room's RadarManager, then
 * sets the cameras and the viewer. Tests turn the camera with Look or move the enemy with Run;
 * both let time pass while client 1 asks its radar in every frame. The assertions read Radar and
 * Seen, or compare Sequence before and after to count what the room was told.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Match.Spawning;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Tests.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match;

/// <summary>Client 0 sees, client 1 is on the same side and looks at the floor, client 2 plays the enemy.</summary>
public sealed class RadarTests : IDisposable
{
    const float Timeout = 5;

    static readonly Vector3 Eyes = new(0, 1.6f, -8);

    readonly PlayersInRoom room = new(3);
    readonly PlayerController spotter;
    readonly PlayerController mate;
    readonly PlayerController enemy;
    readonly Transform camera;

    public RadarTests()
    {
        spotter = room.Join(0, Team.Tr, hasDrops: true);
        mate = room.Join(1, Team.Tr, hasDrops: true);
        enemy = room.Join(2, Team.Ct, hasDrops: true);
        // Spotting works on the copies in the other worlds, so the setup waits until these have
        // arrived.
        room.RunUntil(() => room.Copy(0, enemy) != null && room.Copy(1, enemy) != null && room.Copy(2, spotter) != null && room.Copy(1, spotter) != null);
        room.Place(enemy, new Vector3(0, 0, 4), 90);
        // Each world has its own pool. The prefab must be known in all three before client 0 makes
        // the room object, because the others build it by its name.
        for (int i = 0; i < 3; i++)
        {
            using World.Scope scope = room[i].Enter();
            ((MatchPrefabPool)RelayNetwork.Pool!).RegisterSingle<RadarManager>();
        }

        room.In(0, () => RelayNetwork.Client.InstantiateRoomObject(nameof(RadarManager), Vector3.Zero, Quaternion.Identity, null));
        room.RunUntil(() => Enumerable.Range(0, 3).All(i => room.In(i, () => RadarManager.Exists)));
        // This camera is kept because the tests turn it; the one of client 1 stays as AddCamera
        // leaves it.
        camera = AddCamera(0);
        AddCamera(1);
        using (room[1].Enter())
            RadarManager.Instance.SetViewer(mate);
        Run(0.5);
    }

    /// <summary>
    /// Read at client 1, who sends no input here. A difference of 0 between two readings means that
    /// the room heard nothing in between.
    /// </summary>
    uint Sequence => room.Client(1).RoomSequence;

    int[] Seen => [.. Radar.SpottedEnemies.Select(static player => player.ActorNumber)];

    /// <summary>What client 1 knows.</summary>
    RadarState Radar => room.In(1, static () => RadarManager.Instance.GetState(Timeout));

    public void Dispose() => room.Dispose();

    [Fact]
    public void Who_walks_behind_a_wall_stays_on_the_radar_where_they_were_seen_last()
    {
        using (room[0].Enter())
        {
            // The wall stands in the world of client 0 alone, as the sight is tested there. It
            // covers x from 1 to 11 at z = 0 and leaves the enemy's start at x = 0 open.
            var wall = new SceneObject("Wall") { Layer = Layers.Bullet };
            wall.Transform.Position = new Vector3(6, 1.5f, 0);
            wall.Add(new BoxCollider { Size = new Vector3(10, 3, 0.5f) });
        }

        Look(Vector3.UnitZ);
        Assert.Equal([enemy.OwnerId], Seen);
        uint before = Sequence;

        Run(1.2, new PlayerInput { MoveY = 1 });
        Assert.Empty(Seen);
        Vector3 mark = Assert.Single(Radar.LostBlips).Value.Position;
        // From the eyes at z = -8 to the enemy at z = 4, the line crosses the wall's plane at two
        // thirds of the enemy's x. It meets the wall's edge at x = 1.5, so the mark stays near
        // there while the enemy walks on.
        Assert.InRange(mark.X, 1, enemy.Transform.Position.X - 0.5f);
        Assert.Equal(before + 1, Sequence);

        // Walking back for 2 s after 1.2 s forward brings the enemy past the edge again, which
        // costs the room one more message.
        Run(2, new PlayerInput { MoveY = -1 });
        Assert.Equal([enemy.OwnerId], Seen);
        Assert.Empty(Radar.LostBlips);
        Assert.Equal(before + 2, Sequence);
    }

    /// <summary>At the edge of a wall somebody comes and goes with every step; the room hears nothing of it.</summary>
    [Fact]
    public void Who_is_hidden_for_a_moment_was_never_lost()
    {
        Look(Vector3.UnitZ);
        uint before = Sequence;
        // Even steps look away and odd ones look back, 0.1 s each. The last step, 9, looks at the
        // enemy, so Seen must hold them at the end.
        for (int i = 0; i < 10; i++)
            Look(i % 2 == 0 ? -Vector3.UnitZ : Vector3.UnitZ, seconds: 0.1);
        Assert.Equal([enemy.OwnerId], Seen);
        Assert.Equal(before, Sequence);
    }

    [Fact]
    public void The_dead_see_nothing_and_the_living_tell_what_stands_before_them()
    {
        Look(Vector3.UnitZ);
        // The next body gets another view id, which is how the test tells the new life from the
        // old one.
        int life = spotter.NetView.ViewId;
        using (room[0].Enter())
            spotter.RequestDie();
        room.RunUntil(() => Seen.Length == 0);
        room.RunUntil(() => room.Own(0) is { } next && next.NetView.ViewId != life);
        room.RunUntil(() => Seen.Length == 1);
    }

    [Fact]
    public void A_weapon_that_the_mode_shows_is_known_also_when_it_lay_there_before()
    {
        using (room[2].Enter())
            enemy.Weaponry.GiveWeapon(WeaponId.AKR, WeaponTakeMode.SetAndTake);
        Run(1.5);
        Run(0.05, new PlayerInput { Drop = true });
        Run(2);
        // The drawers are registered after the rifle has come to lie on the ground, so the radar
        // must find it without having seen it dropped.
        for (int i = 0; i < 2; i++)
        {
            using World.Scope scope = room[i].Enter();
            RadarManager.Instance.RegisterItemDrawer(new RifleDrawer());
        }

        // The blip is listed although the camera looks away and the drawer would not draw it;
        // Spotted alone changes with the view.
        Assert.False(Assert.Single(Radar.WeaponBlips).Spotted);
        Look(Vector3.UnitZ);
        Assert.True(Assert.Single(Radar.WeaponBlips).Spotted);
        Look(-Vector3.UnitZ);
        Assert.False(Assert.Single(Radar.WeaponBlips).Spotted);
        using (room[0].Enter())
            WeaponDropManager.Instance.RequestClear();
        Run(0.2);
        Assert.Empty(Radar.WeaponBlips);
    }

    [Fact]
    public void The_radar_leaves_no_garbage()
    {
        Look(Vector3.UnitZ);
        using World.Scope scope = room[1].Enter();
        RadarView view = RadarView.Add(new SceneObject("Radar").With(new Canvas()));
        view.InitializeLevel(LevelCatalog.Get("village").Schema, 10);
        view.SetPlayer(mate);
        Assert.Equal(0, Garbage.Of(() =>
        {
            // A whole turn in steps of one degree gives the view a new picture each time. Building
            // the view stays outside the measured part.
            for (int yaw = 0; yaw < 360; yaw++)
            {
                mate.Transform.Rotation = Rotations.FromAngles(0, yaw);
                view.UpdateView(mate);
                room[1].Canvases.Paint();
            }
        }));
    }

    Transform AddCamera(int client)
    {
        using World.Scope scope = room[client].Enter();
        Camera eyes = new SceneObject("Eyes").Add(new Camera());
        // Looks along -Z, away from the enemy at z = 4, so nobody is spotted until a test calls
        // Look with +Z.
        eyes.Transform.SetPose(Eyes, Rotations.Look(-Vector3.UnitZ, Vector3.UnitY));
        OcclusionControl.Instance.SetCamera(eyes);
        return eyes.Transform;
    }

    void Look(Vector3 way, double seconds = 0.6)
    {
        using (room[0].Enter())
            camera.Rotation = Rotations.Look(way, Vector3.UnitY);
        Run(seconds);
    }

    /// <summary>The radar is asked in every frame, as its view does.</summary>
    void Run(double seconds, PlayerInput? input = null) => room.Play(enemy, seconds, input ?? new PlayerInput(), () => _ = Radar);

    sealed class RifleDrawer : IRadarItemDrawer
    {
        public WeaponId DrawnWeapon => WeaponId.AKR;

        public bool ShouldDraw(PlayerController viewer, bool spotted) => spotted;

        public Sprite GetSprite(PlayerController viewer, bool spotted) => RoundedShape.Pill;

        public Color GetColor(PlayerController viewer, bool spotted) => Color.White;
    }
}
