using System.Numerics;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tests.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Weapons;

public sealed class WeaponDropTests
{
    const int Magazine = 7;

    /// <summary>Slow enough that both ask before either hears of the other.</summary>
    static readonly LineQuality Slow = new(0.1, 0, 0);

    [Fact]
    public void A_thrown_gun_lies_before_its_owner_until_somebody_walks_over_it()
    {
        using var room = new PlayersInRoom(3);
        PlayerController thrower = room.Join(0, Team.Tr, hasDrops: true);
        PlayerController finder = room.Join(1, Team.Ct, hasDrops: true);
        room.Place(thrower, new Vector3(0, 0, 0), 0);
        Throw(room, thrower);
        Assert.Equal(WeaponId.Knife, thrower.Weaponry.CurrentWeapon!.Id);
        room.Play(thrower, 3, new PlayerInput());
        PlayerController late = room.Join(2, Team.Ct, hasDrops: true);
        room.RunUntil(() => OnGround(room, 2).Count == 1);
        room.Play(late, 3, new PlayerInput());

        for (int i = 0; i < 3; i++)
        {
            Vector3 place = Assert.Single(OnGround(room, i)).Transform.Position;
            Assert.InRange(place.Z, 1.2f, 6);
            Assert.InRange(place.Y, 0, 0.2f);
        }

        Vector3 lies = OnGround(room, 1)[0].Transform.Position;
        room.Place(finder, lies with { Y = 0 }, 0);
        room.RunUntil(() => !finder.Weaponry.IsSlotFree(WeaponIds.PrimarySlot));
        Assert.Equal(Magazine, Assert.IsType<GunController>(finder.Weaponry.CurrentWeapon).MagazineAmmo);
        room.RunUntil(() => Enumerable.Range(0, 3).All(i => OnGround(room, i).Count == 0));
    }

    /// <summary>A running player is as fast as the gun that they throw, and one at a wall has it before their feet.</summary>
    [Theory]
    [InlineData(1, 60)]
    [InlineData(0, 0.6f)]
    public void Whoever_throws_a_gun_away_is_rid_of_it_until_they_come_back(int forward, float wallAhead)
    {
        using var room = new PlayersInRoom(1);
        PlayerController thrower = room.Join(0, Team.Tr, hasDrops: true);
        room.Place(thrower, new Vector3(0, 0, 0), 0);
        using (thrower.World.Enter())
        {
            var wall = new SceneObject("Wall") { Layer = Layers.Bullet };
            wall.Transform.Position = new Vector3(0, 1.5f, wallAhead + 0.5f);
            wall.Add(new BoxCollider { Size = new Vector3(20, 3, 1) });
        }

        room.Give(thrower, WeaponId.AKR);
        room.Play(thrower, 1, new PlayerInput { MoveY = forward });
        room.Play(thrower, 0.01, new PlayerInput { Drop = true, MoveY = forward });
        room.Play(thrower, 1.5, new PlayerInput { MoveY = forward });
        Assert.True(thrower.Weaponry.IsSlotFree(WeaponIds.PrimarySlot));

        Vector3 lies = Assert.Single(OnGround(room, 0)).Transform.Position with { Y = 0 };
        room.Place(thrower, lies - new Vector3(0, 0, 3), 0);
        Assert.True(thrower.Weaponry.IsSlotFree(WeaponIds.PrimarySlot));
        room.Place(thrower, lies - new Vector3(0, 0, 0.4f), 0);
        room.RunUntil(() => !thrower.Weaponry.IsSlotFree(WeaponIds.PrimarySlot));
    }

    [Fact]
    public void Of_two_who_want_the_same_gun_one_gets_it()
    {
        using var room = new PlayersInRoom(3, Slow);
        PlayerController thrower = room.Join(0, Team.Tr, hasDrops: true);
        PlayerController[] finders = [room.Join(1, Team.Ct, hasDrops: true), room.Join(2, Team.Ct, hasDrops: true)];
        room.Place(thrower, new Vector3(0, 0, 0), 0);
        Throw(room, thrower);
        room.Play(thrower, 3, new PlayerInput());
        foreach (PlayerController finder in finders)
        {
            using World.Scope scope = finder.World.Enter();
            finder.Transform.Position = WeaponDropManager.Instance.Drops[0].Transform.Position with { Y = 0 };
        }

        room.Play(thrower, 0.05, new PlayerInput());
        Assert.All([1, 2], i => Assert.True(room.In(i, () => WeaponDropManager.Instance.IsRequestPending)));
        room.Play(thrower, 1, new PlayerInput());
        Assert.Single(finders, finder => !finder.Weaponry.IsSlotFree(WeaponIds.PrimarySlot));
        Assert.All([0, 1, 2], i => Assert.Empty(OnGround(room, i)));
        Assert.All([1, 2], i => Assert.False(room.In(i, () => WeaponDropManager.Instance.IsRequestPending)));
    }

    /// <summary>With a wall to their right they stood there on their magazines, like toys.</summary>
    [Fact]
    public void Guns_that_fall_beside_a_wall_lie_down()
    {
        using var test = new TestWorld();
        Layers.SetUp(test.World.Physics);
        AddBox(new Vector3(0, -1, 0), new Vector3(100, 2, 100));
        AddBox(new Vector3(1.25f, 1, 0), new Vector3(2, 4, 100));
        WeaponParameters[] guns = [.. WeaponResources.LoadAllWeaponParameters().OfType<GunParameters>()];
        var pool = new WeaponDropPool(guns, 1, ResourceUtil.LoadRequired<WeaponDropParameters>(WeaponDropParameters.Path), new SceneObject("Drops"));
        var drops = new List<WeaponDropController>();
        foreach (WeaponParameters gun in guns)
        {
            WeaponDropController drop = pool.GetFromPool(gun.Id);
            drop.Launch(drops.Count, new WeaponDropState(0, gun.Id, 0, new Vector3(0.1f, 0.35f, drops.Count * 2), default, -Vector3.UnitY, 1, 0, 0));
            drops.Add(drop);
        }

        for (int frame = 0; frame < 60 * 4; frame++)
            test.World.Step(1 / 60f);
        string[] standing = [.. drops.Where(static drop => MathF.Abs(drop.Transform.Direction(Vector3.UnitX).Y) < 0.6f).Select(static drop => $"{drop.WeaponId}")];
        Assert.True(standing.Length == 0, $"{standing.Length} of {drops.Count} stand: {string.Join(", ", standing)}");
    }

    /// <summary>That of the dead flew through the picture, as large as the killer, and one that was replaced hung beside the own arm.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_gun_that_leaves_the_own_hands_is_seen_only_from_outside(bool isReplaced)
    {
        using var room = new PlayersInRoom(1);
        var (player, camera) = JoinWithGunBeforeEyes(room);
        if (isReplaced)
        {
            room.Give(player, WeaponId.M4);
        }
        else
        {
            using World.Scope scope = player.World.Enter();
            player.RequestDie();
        }

        room.RunUntil(() => OnGround(room, 0).Count > 0);
        WeaponDropController gun = OnGround(room, 0).First(static drop => drop.WeaponId == WeaponId.AKR);
        Assert.False(gun.LodGroup.BodyRenderer.Enabled);
        camera.Position += new Vector3(0, 3, 0);
        room.Run(0.05);
        Assert.True(gun.LodGroup.BodyRenderer.Enabled);
    }

    /// <summary>Before a wall, it falls to the feet of whoever crouches there, and was not to be seen until they went away.</summary>
    [Fact]
    public void A_gun_that_lies_close_before_the_eyes_is_seen()
    {
        using var room = new PlayersInRoom(1);
        var (player, camera) = JoinWithGunBeforeEyes(room);
        room.Give(player, WeaponId.M4);
        room.RunUntil(() => OnGround(room, 0).Count > 0);
        WeaponDropController gun = OnGround(room, 0).First(static drop => drop.WeaponId == WeaponId.AKR);
        for (int i = 0; i < 50; i++)
        {
            camera.Position = gun.Transform.Position + new Vector3(0, 0.9f, 0);
            room.Run(0.05);
        }

        Assert.True(gun.LodGroup.BodyRenderer.Enabled);
    }

    /// <summary>The wish and the death cross on the line. The gun must not go with the body.</summary>
    [Fact]
    public void A_gun_that_reaches_a_dead_player_lies_down_again()
    {
        using var room = new PlayersInRoom(2, Slow);
        PlayerController thrower = room.Join(0, Team.Tr, hasDrops: true);
        PlayerController finder = room.Join(1, Team.Ct, hasDrops: true);
        room.Place(thrower, new Vector3(0, 0, 0), 0);
        Throw(room, thrower);
        room.Play(thrower, 3, new PlayerInput());
        int first = OnGround(room, 0)[0].DropId;
        using (finder.World.Enter())
        {
            finder.RequestDie();
            WeaponDropManager.Instance.RequestTake(first);
        }

        room.RunUntil(() => OnGround(room, 0) is [{ } drop] && drop.DropId != first);
        room.Play(thrower, 1, new PlayerInput());
        Assert.All([0, 1], i => Assert.Equal(Magazine, Assert.Single(OnGround(room, i)).State.MagazineAmmo));
    }

    [Fact]
    public void Only_the_master_clears_the_ground_and_late_wishes_for_what_lay_there_come_to_nothing()
    {
        using var room = new PlayersInRoom(2, Slow);
        PlayerController thrower = room.Join(0, Team.Tr, hasDrops: true);
        PlayerController other = room.Join(1, Team.Ct, hasDrops: true);
        room.Place(thrower, new Vector3(0, 0, 0), 0);
        Throw(room, thrower);
        room.Play(thrower, 1, new PlayerInput());
        using (other.World.Enter())
        {
            Assert.Throws<InvalidOperationException>(WeaponDropManager.Instance.RequestClear);
            WeaponDropManager.Instance.NetView.Call("ClearViaServer", CallKeeping.InRoom, 5);
        }

        room.RunUntil(() => room.Log.Lines.Exists(line => line.Contains("without being the master", StringComparison.Ordinal)));
        room.Play(thrower, 0.5, new PlayerInput());
        Assert.Single(OnGround(room, 0));

        // The next gun gets the number of the last one, which the other player still wants.
        byte[] wish = NetRecord.ToBytes(new WeaponTakeRequest(0, other.NetView.ViewId, 0));
        using (thrower.World.Enter())
            WeaponDropManager.Instance.RequestClear();
        room.RunUntil(() => OnGround(room, 0).Count == 0);
        Throw(room, thrower);
        using (other.World.Enter())
            WeaponDropManager.Instance.NetView.Call("TakeViaServer", CallKeeping.InRoom, wish);
        room.Play(thrower, 1, new PlayerInput());
        Assert.Equal(0, Assert.Single(OnGround(room, 0)).DropId);
        Assert.True(other.Weaponry.IsSlotFree(WeaponIds.PrimarySlot));
    }

    [Fact]
    public void Nobody_buries_the_others_under_weapons()
    {
        using var room = new PlayersInRoom(2);
        PlayerController thrower = room.Join(0, Team.Tr, hasDrops: true);
        PlayerController cheat = room.Join(1, Team.Ct, hasDrops: true);
        byte[] gun = NetRecord.ToBytes(new WeaponDropState(0, WeaponId.AWM, 0, new Vector3(20, 1, 20), default, default, cheat.NetView.ViewId, 5, 5));
        using (cheat.World.Enter())
        {
            for (int i = 0; i < 50; i++)
                WeaponDropManager.Instance.NetView.Call("DropImmediatelyViaServer", CallKeeping.InRoom, gun);
        }

        room.Play(thrower, 0.5, new PlayerInput());
        int most = OnGround(room, 0).Count;
        Assert.InRange(most, 20, 40);
        room.Give(thrower, WeaponId.AKR);
        room.Play(thrower, 0.01, new PlayerInput { Drop = true });
        room.RunUntil(() => OnGround(room, 0).Count == most + 1 && OnGround(room, 1).Count == most + 1);
    }

    static (PlayerController Player, Transform Camera) JoinWithGunBeforeEyes(PlayersInRoom room)
    {
        PlayerController player = room.Join(0, Team.Tr, hasDrops: true);
        room.Give(player, WeaponId.AKR);
        room.Play(player, 1, new PlayerInput());
        Transform camera = AddCamera(room);
        using World.Scope scope = player.World.Enter();
        camera.Position = player.Weaponry.CurrentWeapon!.Transform.Position;
        return (player, camera);
    }

    static Transform AddCamera(PlayersInRoom room) =>
        room.In(0, static () => new SceneObject("Camera").With(new Camera()).With(new PlayerMainCamera()).Add(new MainCamera()).Transform);

    static void AddBox(Vector3 center, Vector3 size)
    {
        var box = new SceneObject("Box") { Layer = Layers.Bullet };
        box.Transform.Position = center;
        box.Add(new BoxCollider { Size = size });
    }

    static IReadOnlyList<WeaponDropController> OnGround(PlayersInRoom room, int client) =>
        room.In(client, () => WeaponDropManager.Exists ? WeaponDropManager.Instance.Drops : []);

    static void Throw(PlayersInRoom room, PlayerController player)
    {
        room.Give(player, WeaponId.AKR);
        using (player.World.Enter())
            ((GunController)player.Weaponry.CurrentWeapon!).MagazineAmmo = Magazine;
        room.Play(player, 0.01, new PlayerInput { Drop = true });
        room.RunUntil(() => OnGround(room, 0).Count == 1);
    }
}
