/*
 * Checks how a player who is steered on one client appears on the others: pose, place, weapon,
 * death and return, and what becomes of orders from a client that does not own the player. Most
 * tests join clients into a PlayersInRoom, wait until Copy gives another client's view of a
 * player, drive the owner, and compare the two. Copy is null until that player has arrived, so the
 * wait has to come before the copy is used. Two tests measure garbage instead, one of them without
 * a room, by writing and reading snapshots directly.
 */
using System.Numerics;
using Quorvane.Engine.Tests;
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Player;

public sealed class PlayerStreamTests
{
    /// <summary>Two clients with 80 ms between them, 20 ms more or less.</summary>
    static readonly LineQuality Line = new(0.03, 0.05, 0.015);

    [Fact]
    public void A_copy_does_what_its_owner_did()
    {
        using var room = new PlayersInRoom(2, Line);
        PlayerController own = room.Join(0);
        room.Join(1);
        room.RunUntil(() => room.Copy(1, own) != null);
        PlayerController copy = room.Copy(1, own)!;
        CharacterPlayer playback = copy.Require<CharacterPlayer>();

        // Poses of the owner by the number of the 60 Hz frame in its SimulationTime. The copy runs
        // behind, so it has to be compared with an earlier entry and not with the owner's present
        // pose.
        var moments = new Dictionary<int, Vector3[]>();
        var distances = new List<float>();
        PlayerInput[] course =
        [
            new() { MoveY = 1 },
            new() { MoveY = 1, LookDelta = new(0.5f, 2) },
            new() { MoveX = -1 },
            new() { MoveY = -1, Crouch = true, LookDelta = new(-0.5f, -1) },
            new() { MoveX = 0.7f, MoveY = 0.7f },
            new() { LookDelta = new(0, 3) },
        ];
        foreach (PlayerInput input in course)
        {
            room.Play(own, 1.2, input, () =>
            {
                moments[Frame(own.SimulationTime)] = Pose(own);
                // The copy shows the moment PlaybackTime less Delay. At 2.00 s with a delay of
                // 0.10 s that is 1.90 s, or frame 114. Moments without a recorded pose are left
                // out.
                if (!moments.TryGetValue(Frame(playback.PlaybackTime - playback.Settings.Delay), out Vector3[]? then))
                    return;
                Vector3[] now = Pose(copy);
                // The bone that is farthest off decides, so one wrong limb can't hide in a mean.
                distances.Add(now.Zip(then, Vector3.Distance).Max());
            });
        }

        distances.Sort();
        // Six parts of 72 frames give at most 432 distances. Of so many, index 388 is taken, and
        // the 43 above it may be larger.
        float usual = distances[distances.Count * 9 / 10];
        Assert.True(usual < 0.08f, $"The farthest of all bones is {usual:0.000} m off in a tenth of the frames; half of them: {distances[distances.Count / 2]:0.000} m.");

        static int Frame(float time) => (int)MathF.Round(time * 60);

        static Vector3[] Pose(PlayerController player) =>
            [.. Enum.GetValues<BoneId>().Select(b => player.BipedMap!.RequireBone(b).Position)];
    }

    /// <summary>Whoever turns while an update is lost was guessed to go on, and stands somewhere else in truth.</summary>
    [Fact]
    public void Players_do_not_jump_when_updates_are_lost()
    {
        using var room = new PlayersInRoom(2, Line with { Loss = 0.1 });
        PlayerController own = room.Join(0);
        room.Join(1);
        room.RunUntil(() => room.Copy(1, own) != null);
        PlayerController copy = room.Copy(1, own)!;

        var jolts = new List<float>();
        Vector3 place = default, step = default;
        for (int turn = 0; turn < 80; turn++)
        {
            room.Play(own, 0.3, new PlayerInput { MoveX = turn % 2 == 0 ? 1 : -1 }, () =>
            {
                Vector3 now = copy.Transform.Position - place;
                // A jolt is the change between two successive steps: 0.10 m after 0.10 m gives 0,
                // and 0.02 m after 0.10 m gives 0.08 m. Steady running adds nothing, however fast
                // it is.
                jolts.Add((now - step).Length());
                (place, step) = (copy.Transform.Position, now);
            });
        }

        jolts.Sort();
        // 80 turns of 18 frames make 1440 jolts, so index 1425 is taken and the 14 above it are
        // let through. That leaves room for the first two, which are measured from the zero values
        // of place and step.
        float rare = jolts[jolts.Count * 99 / 100];
        Assert.True(rare < 0.07f, $"In one of a hundred frames the player jumps {rare:0.000} m.");
    }

    /// <summary>Nine others are shown in each frame.</summary>
    [Fact]
    public void To_see_somebody_with_a_gun_costs_no_memory()
    {
        using var room = new PlayersInRoom(2);
        PlayerController player = room.Join(0, Team.Ct);
        room.Join(1, Team.Tr);
        room.Give(player, WeaponId.AKR);
        // The copy has to hold the AKR before the measurement, so that the cost of bringing in a
        // new weapon stays out of it.
        room.RunUntil(() => room.Copy(1, player)?.Weaponry.CurrentWeapon?.Id == WeaponId.AKR);
        WeaponrySnapshot played = room.In(0, player.Weaponry.GetSnapshot);
        WeaponryController seen = room.Copy(1, player)!.Weaponry;
        Assert.Equal(0, room.In(1, () => Garbage.Of(() => seen.SetSnapshot(played))));
    }

    /// <summary>Ten players send 150 updates a second, and change weapons all the time.</summary>
    [Fact]
    public void A_change_of_weapon_costs_the_others_no_memory()
    {
        byte[] gun = Write(WeaponId.AKR, new GunSnapshot());
        byte[] knife = Write(WeaponId.Knife, new KnifeSnapshot());
        var received = new WeaponrySnapshot();
        // Both states are read once before the measurement, into the same object, so that what is
        // allocated only the first time doesn't count.
        Read(gun);
        Read(knife);
        Assert.Equal(0, Garbage.Of(() =>
        {
            Read(gun);
            Read(knife);
        }));
        Assert.Equal(WeaponId.Knife, received.CurrentWeapon);
        Assert.IsType<KnifeSnapshot>(received.CurrentSnapshot);

        void Read(byte[] state)
        {
            var reader = new NetReader(state);
            received.Deserialize(ref reader);
        }

        static byte[] Write(WeaponId weapon, WeaponSnapshot state)
        {
            byte slot = (byte)weapon.SlotIndexOf();
            var writer = new NetWriter();
            new WeaponrySnapshot
            {
                // The only entry has the slot that is also CurrentSlot, so it is the weapon in
                // hand.
                Entries = [new WeaponrySlotEntry(slot, weapon, 0)],
                CurrentSlot = slot,
                CurrentCategory = weapon.CategoryOf(),
                CurrentSnapshot = state,
            }.Serialize(writer);
            return writer.Written.ToArray();
        }
    }

    [Fact]
    public void Who_joins_late_sees_everybody_alive_and_in_place()
    {
        using var room = new PlayersInRoom(3, Line);
        PlayerController first = room.Join(0);
        PlayerController second = room.Join(1);
        room.Play(first, 2, new PlayerInput { MoveY = 1 });
        // Without input the player comes to rest, as the comparison below allows only 0.01 m.
        room.Play(first, 0.3, default);
        room.Play(second, 1, new PlayerInput { MoveX = 1 });
        room.Play(second, 0.3, default);

        // Neither of the two gets input from here on, so the newcomer has to learn their place,
        // health and team without a new move of theirs.
        room.Join(2);
        room.RunUntil(() => room.Copy(2, first) != null && room.Copy(2, second) != null);
        foreach (PlayerController player in new[] { first, second })
        {
            PlayerController copy = room.Copy(2, player)!;
            Assert.True(Vector3.Distance(copy.Transform.Position, player.Transform.Position) < 0.01f, $"{copy.Transform.Position} is not {player.Transform.Position}.");
            Assert.Equal((100, 100, player.Team), (copy.Health, copy.Armor, copy.Team));
        }
    }

    [Fact]
    public void A_player_who_dies_is_gone_everywhere_and_comes_again()
    {
        using var room = new PlayersInRoom(2, Line);
        PlayerController own = room.Join(0);
        room.Join(1);
        room.RunUntil(() => room.Copy(1, own) != null);
        PlayerController copy = room.Copy(1, own)!;
        // Kept from before the death, because the ViewId is what tells the next life from this
        // one.
        int life = own.NetView.ViewId;
        using (room[0].Enter())
            own.RequestDie();
        room.RunUntil(() => room.Own(0) is { } next && next.NetView.ViewId != life);
        PlayerController again = room.Own(0)!;
        // Copy searches by OwnerId, which doesn't tell one life from another, hence the comparison
        // of ViewIds.
        room.RunUntil(() => room.Copy(1, again) is { Health: 100 } now && now.NetView.ViewId == again.NetView.ViewId);
        // The old copy may be gone, or the same object may serve the new life. Both are right.
        Assert.True(again.Health == 100 && (!copy.Owner.Active || copy.NetView.ViewId == again.NetView.ViewId));
    }

    [Fact]
    public void Nobody_kills_or_moves_another_ones_player()
    {
        using var room = new PlayersInRoom(2, Line);
        PlayerController own = room.Join(0);
        room.Join(1);
        room.RunUntil(() => room.Copy(1, own) != null);
        PlayerController copy = room.Copy(1, own)!;

        // A dishonest client: its own copy would send anything.
        using (room[1].Enter())
        {
            copy.NetView.Call("DieViaServer", CallKeeping.None);
            copy.NetView.Call("InstantiateViaServer", CallKeeping.WithObject, 1, 0, false, false, 0f);
            for (int length = 0; length < 12; length++)
                copy.NetView.Call("HitViaServer", CallKeeping.None, new byte[length]);
            Vector3 before = copy.Transform.Position;
            IStateStream stream = copy.Require<NetworkController>();
            var random = new Random(5);
            byte[] state = NetRecord.ToBytes(own.BuildSnapshot());
            for (int i = 0; i < 2000; i++)
            {
                // Keeps 0 to Length - 1 bytes, so at least the last one is missing.
                byte[] wrong = state[..random.Next(state.Length)];
                stream.ReadState(wrong, RelayNetwork.Client.ServerTime);
                wrong = [.. state];
                // Puts NaN, infinity or a number from 0 to 1 over four bytes at any offset, so it
                // may also straddle two values.
                BitConverter.TryWriteBytes(wrong.AsSpan(random.Next(state.Length - 4)), random.Next(3) switch { 0 => float.NaN, 1 => float.PositiveInfinity, _ => random.NextSingle() });
                stream.ReadState(wrong, RelayNetwork.Client.ServerTime);
            }
        }

        // 4000 reads may leave only one such message. It is there before Play, since ReadState was
        // called directly, while the orders still have to travel.
        Assert.Equal(1, room.Log.TakeErrors("can't be read"));
        room.Play(own, 2, default);
        // The log counts players from 1: the client with index 1 is Player 2.
        Assert.Equal(2, room.Log.TakeErrors("Player 2 gave an order to the player of 1"));

        // Both clients write of the first and of the tenth.
        Assert.Equal(4, room.Log.TakeErrors("Player 2 sent a hit of"));
        Assert.Equal(100, own.Health);
        // Two seconds of the owner's own updates have to bring the copy back to its place,
        // whatever was read before.
        Assert.True(float.IsFinite(copy.Transform.Position.Length()));
        Assert.True(Vector3.Distance(copy.Transform.Position, own.Transform.Position) < 0.05f, $"{copy.Transform.Position} is not {own.Transform.Position}.");
    }
}
