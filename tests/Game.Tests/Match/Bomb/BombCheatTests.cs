/*
 * Sends bomb and weapon calls directly over the network, without the managers' public methods, and
 * checks that the clients refuse what the rules forbid. Tell and Take make such calls from the
 * sender's world and then let time run until they arrive. The calls are kept in the room, so a
 * client that joins late receives them too and must come to the same result as the others.
 * Refusals also show in the log, where some tests count them.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match.Bomb;

/// <summary>What a changed client could send. Whoever joins afterwards must judge it like those who were there.</summary>
public sealed class BombCheatTests : IDisposable
{
    /// <summary>
    /// The client that joins only after the calls were made.
    /// </summary>
    const int Late = 3;
    static readonly PlayerInput nothing = new();

    readonly BombRoom room = new(4);

    public void Dispose() => room.Dispose();

    [Fact]
    public void Defenders_get_no_bomb_and_attackers_keep_nobody_from_defusing_it()
    {
        PlayerController defender = room.Join(0, Team.Ct);
        PlayerController attacker = room.Join(1, Team.Tr);
        PlayerController cheat = room.Join(2, Team.Ct);
        // The claim comes from a Ct player, so client 0 must go on seeing no bomber.
        Tell(cheat, "SetInitBomberIsMeViaServer", cheat.NetView.ViewId, default(Vector3), Vector3.UnitZ);
        Assert.False(room.Ask(0, bomb => bomb.HasBomber));
        room.GiveBomb(1, attacker);
        room.Players.Play(attacker, 1, new PlayerInput { Drop = true });
        int drop = Assert.Single(room.Players.In(0, () => WeaponDropManager.Instance.Drops)).DropId;
        Take(cheat, drop);
        // The drop is still on the ground for client 0, so the defender's take had no effect.
        Assert.Single(room.Players.In(0, () => WeaponDropManager.Instance.Drops));

        Take(attacker, drop);
        room.Players.Place(attacker, BombRoom.Site, 0);
        // Long enough to draw the bomb and to plant it in one go.
        room.Players.Play(attacker, 4.5, new PlayerInput { Fire = true, SelectSlot = WeaponIds.BombSlot });
        room.Await(bomb => bomb.IsPlanted, clients: 0);
        // Sent by the planter's own side. If it were accepted, the sapper would no longer be -1,
        // and the place would be taken when the defender comes to defuse.
        Tell(attacker, "StartDefuseViaServer", attacker.NetView.ViewId, -1);
        room.Join(Late, Team.Tr);
        Assert.All([0, 1, 2, Late], i => Assert.Equal((true, -1), room.Ask(i, bomb => (bomb.IsPlanted, bomb.SapperViewId))));
        room.Players.Place(defender, BombRoom.Site + new Vector3(0.8f, 0, 0), 0);
        // BombRoom.Join gave this defender a kit, and with it 4.3 seconds of holding the key are
        // enough.
        room.Players.Play(defender, 4.3, new PlayerInput { Use = true });
        room.Await(bomb => bomb.IsDefused, clients: [0, 1, 2, Late]);
        // The claim, the take and the start of the defusing each came from the wrong side, which
        // makes at least three entries.
        Assert.True(room.Players.Log.TakeErrors("side") > 2);
    }

    /// <summary>Neither throws across the level nor takes from afar bring anybody there sooner than running.</summary>
    [Fact]
    public void Nobody_plants_sooner_than_they_can_be_there()
    {
        room.Join(0, Team.Ct);
        PlayerController cheat = room.Join(1, Team.Tr);
        room.GiveBomb(1, cheat);
        // Sent as soon as the bomb is handed over, with no time to have walked to the site.
        Plant();
        Assert.False(room.Ask(0, bomb => bomb.IsPlanted));
        Throw(30);
        Throw(0);
        // Four seconds after the throws, the same call still comes too early. Ten more seconds
        // make it valid, without any other change.
        room.Players.Play(cheat, 4, nothing);
        Plant();
        room.Join(Late, Team.Tr);
        Assert.All([0, 1, Late], i => Assert.Equal((false, cheat.NetView.ViewId), room.Ask(i, bomb => (bomb.IsPlanted, bomb.BomberViewId))));
        room.Players.Play(cheat, 10, nothing);
        Plant();
        Assert.All([0, 1, Late], i => Assert.True(room.Ask(i, bomb => bomb.IsPlanted)));
        Assert.Equal(3, room.Players.Log.TakeErrors("planted the bomb"));

        // Drops the bomb at a place of the caller's choice, however far away, and takes it back at
        // once, so that the same player is the bomber again.
        void Throw(float x)
        {
            var state = new WeaponDropState(0, WeaponId.Bomb, 0, new Vector3(x, 1, 0), default, default, cheat.NetView.ViewId, 0, 0);
            using (cheat.World.Enter())
                WeaponDropManager.Instance.NetView.Call("DropViaServer", CallKeeping.InRoom, NetRecord.ToBytes(state));
            // The drop has to arrive first, because its id is read from client 1's own list, which
            // would be empty before.
            room.Players.Play(cheat, 0.3, nothing);
            Take(cheat, room.Players.In(1, () => WeaponDropManager.Instance.Drops[0].DropId));
        }

        void Plant() => Tell(cheat, "PlantBombViaServer", cheat.NetView.ViewId, BombRoom.Site, 0f);
    }

    /// <summary>Clients see each other at different places, so the master client decides.</summary>
    [Fact]
    public void Nobody_defuses_from_afar()
    {
        room.Join(0, Team.Ct);
        PlayerController planter = room.Join(1, Team.Tr);
        PlayerController cheat = room.Players.Join(2, Team.Ct, hasBomb: true);   // without a kit, that would let go
        room.Plant(1, planter);
        Tell(cheat, "StartDefuseViaServer", cheat.NetView.ViewId, -1);
        // The start is let through at first. Within the next 2.2 seconds the sapper is back to -1
        // on all three clients.
        Assert.Equal(cheat.NetView.ViewId, room.Ask(0, bomb => bomb.SapperViewId));
        room.Players.Play(cheat, 2.2, nothing);
        Assert.All([0, 1, 2], i => Assert.Equal(-1, room.Ask(i, bomb => bomb.SapperViewId)));
        room.Players.Play(cheat, 3, nothing);
        Assert.False(room.Ask(0, bomb => bomb.IsDone));
    }

    [Fact]
    public void The_dead_keep_no_bomb()
    {
        room.Join(0, Team.Ct);
        PlayerController cheat = room.Join(1, Team.Tr);
        room.GiveBomb(1, cheat);
        // Each client keeps its own record of the player, so the death is written into both
        // worlds.
        for (int i = 0; i < 2; i++)
        {
            using World.Scope scope = room.Players[i].Enter();
            RelayNetwork.Client.Room!.GetPlayer(cheat.OwnerId)!.SetHealth(0);   // and nothing follows from it
        }

        room.Players.Play(cheat, 2.5, nothing);
        // One drop on each client means that the bomb left the dead player, and that the two
        // clients did not each add one.
        Assert.All([0, 1], i => Assert.Single(room.Players.In(i, () => WeaponDropManager.Instance.Drops)));
        Assert.False(cheat.Weaponry.HasWeapon(WeaponId.Bomb));
    }

    /// <summary>
    /// Calls a method of BombManager by its name from the sender's world. The name and the
    /// arguments are not checked by the compiler, so a renamed method must be changed here by hand.
    /// </summary>
    void Tell(PlayerController sender, string call, params object?[] arguments)
    {
        using (sender.World.Enter())
            BombManager.Instance.NetView.Call(call, CallKeeping.InRoom, arguments);
        room.Players.Play(sender, 0.3, nothing);
    }

    /// <summary>
    /// Nothing here looks at side or distance, so a refusal has to come from those who receive the
    /// request.
    /// </summary>
    void Take(PlayerController taker, int drop)
    {
        var wish = new WeaponTakeRequest(drop, taker.NetView.ViewId, 0);
        using (taker.World.Enter())
            WeaponDropManager.Instance.NetView.Call("TakeViaServer", CallKeeping.InRoom, NetRecord.ToBytes(wish));
        room.Players.Play(taker, 0.3, nothing);
    }
}
