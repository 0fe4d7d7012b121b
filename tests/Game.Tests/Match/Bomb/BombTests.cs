/*
 * Plays carrying, planting, exploding, dropping and defusing of the bomb with several simulated
 * clients in one room. A test opens a BombRoom for a number of clients, joins a player at a client
 * index, drives them with Play or RunUntil, and reads the state of a chosen client through Ask,
 * Await or Players.In. Client indexes begin at 0 but actor numbers at 1, so client 2 is heard of
 * as "taken by 3". BombManager.Instance belongs to the world that is entered, so a BombNotes
 * listener must be set inside Enter, and before the events it should hear.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match.Bomb;

public sealed class BombTests
{
    /// <summary>
    /// Playing this lets go of whatever key was held before, so it ends a plant, a defuse or a
    /// burst as well as letting time pass.
    /// </summary>
    static readonly PlayerInput nothing = new();
    static readonly PlayerInput plants = new() { Fire = true };
    static readonly PlayerInput defuses = new() { Use = true };

    /// <summary>
    /// Three tries in a row: 4 s of trigger outside the site, 3 s inside it cut short by a release,
    /// and a full one that begins at zero again.
    /// </summary>
    [Fact]
    public void Who_lets_go_or_stands_elsewhere_plants_nothing()
    {
        using var room = new BombRoom(2);
        PlayerController carrier = room.Join(0, Team.Tr);
        room.Join(1, Team.Ct);
        var notes = new BombNotes();
        // The listener is set before the bomb is given, otherwise "received" would be missing from
        // the list at the end.
        using (carrier.World.Enter())
            BombManager.Instance.Listener = notes;
        room.GiveBomb(0, carrier);
        room.Players.Place(carrier, new Vector3(10, 0, 0), 0);
        room.Players.Play(carrier, 4, plants);
        Assert.Contains("outside", notes.Heard);
        Assert.DoesNotContain("planting", notes.Heard);

        room.Players.Place(carrier, BombRoom.Site, 0);
        room.Players.Play(carrier, 3, plants);
        // A single step of 0.02 s without the trigger has to be enough to lose the 3 s held so
        // far.
        room.Players.Play(carrier, 0.02, nothing);
        room.Players.Play(carrier, 3.5, plants);   // the hands take it again first
        // Had the first 3 s counted, 3 + 3.5 = 6.5 s would have planted the bomb long ago.
        Assert.False(room.Ask(0, bomb => bomb.IsPlanted));
        // Brings the unbroken hold to 3.5 + 0.6 = 4.1 s, and Await then leaves time until both
        // clients know of the plant.
        room.Players.Play(carrier, 0.6, plants);
        room.Await(bomb => bomb.IsPlanted, clients: [0, 1]);
        Assert.Equal(WeaponId.Knife, carrier.Weaponry.CurrentWeapon!.Id);
        Assert.False(carrier.Weaponry.HasWeapon(WeaponId.Bomb));
        // "planting" stands there twice, once for the try that was cut short and once for the one
        // that succeeded. How often "outside" and "beep" come depends on timing, so both are left
        // out of the comparison.
        Assert.Equal(["received", "planting", "planting", "planted by 1"], notes.Heard.Where(heard => heard is not ("outside" or "beep")));
    }

    /// <summary>The bomb in their hands swings out of it and back.</summary>
    [Fact]
    public void Who_stands_at_the_edge_of_a_site_plants_while_they_look_around()
    {
        using var room = new BombRoom(1);
        PlayerController carrier = room.Join(0, Team.Tr);
        room.GiveBomb(0, carrier);
        // The edge is read from the site itself, so the test holds for a site of another size.
        float edge = room.Ask(0, bomb => bomb.BombSites[0].ZoneBounds.Greatest.X);
        // The feet are 5 cm inside the edge, so a small turn is enough to swing the bomb in the
        // hands across it.
        room.Players.Place(carrier, new Vector3(edge - 0.05f, 0, 0), 90);
        room.Players.Play(carrier, 1.5, nothing);
        bool wasOutside = false;
        // Twenty steps of 0.2 s hold the trigger for 4 s in all, with a look at the bomb's place
        // after each step.
        for (int i = 0; i < 20; i++)
        {
            room.Players.Play(carrier, 0.2, plants with { LookDelta = new Vector2(0, 1.5f) });
            // IsPlanted is asked first because the bomb leaves the hands when it is planted; after
            // that CurrentWeapon is something else and its place proves nothing.
            wasOutside |= room.Ask(0, bomb => !bomb.IsPlanted && !bomb.IsInBombSite(carrier.Weaponry.CurrentWeapon!.Transform));
        }

        // Guards the test itself: if the bomb had stayed inside all the time, a successful plant
        // would say nothing about the edge.
        Assert.True(wasOutside, "The hands never reached out of the site.");
        room.Await(bomb => bomb.IsPlanted, clients: 0);
    }

    /// <summary>It jumped aside when it left their hands. And from behind, whoever defused it saw neither its keys nor the wires.</summary>
    [Fact]
    public void The_bomb_stays_where_its_planter_saw_it_and_turns_to_who_defuses_it()
    {
        using var room = new BombRoom(2);
        PlayerController carrier = room.Join(0, Team.Tr), sapper = room.Join(1, Team.Ct);
        using (carrier.World.Enter())
            carrier.SwitchToFirstPerson();
        room.GiveBomb(0, carrier);
        room.Players.Place(carrier, BombRoom.Site, 30);
        room.Players.Play(carrier, 1.5, nothing);
        room.Players.Play(carrier, 1, plants with { LookDelta = new Vector2(0, 2) });
        // Read while the plant is still going on, since Work must have a value here. It is the
        // place the planter is shown, and the planted bomb may lie at most 2 cm from it.
        Vector3 seen = carrier.Aim.Work!.Value;
        room.Players.Play(carrier, 2.5, plants);
        room.Await(bomb => bomb.IsPlanted, clients: [0, 1]);
        Assert.Equal(0, Vector3.Distance(seen, room.Ask(0, bomb => bomb.BombPosition)), 0.02f);

        // The sapper stands about 0.95 away (0.9 along X, 0.3 along Z), so the direction to the
        // bomb is along no axis and a fixed rotation would not pass by luck.
        Vector3 place = room.Ask(1, bomb => bomb.BombPosition) + new Vector3(0.9f, 0, 0.3f);
        room.Players.Place(sapper, place with { Y = 0 }, 0);
        room.Players.Play(sapper, 1.5, defuses);
        // Points from the sapper to the bomb. The offset has no height, so the direction is level.
        Vector3 away = Vector3.Normalize(room.Ask(1, bomb => bomb.BombPosition) - place);
        // The mesh has to face the same way as the sapper looks at it. A dot product of 0.98
        // allows a deviation of about 11 degrees.
        Assert.InRange(Vector3.Dot(away, room.Ask(1, bomb => bomb.PlantedBomb.Owner.GetBelow<MeshRenderer>()!.Transform.Forward)), 0.98f, 1);
    }

    /// <summary>
    /// The gun comes into the hands by itself after the plant. Two seconds of held trigger must
    /// leave its magazine full, and one release of 0.05 s must make it fire again.
    /// </summary>
    [Fact]
    public void The_trigger_that_has_planted_fires_no_gun_until_it_is_pulled_again()
    {
        using var room = new BombRoom(1);
        PlayerController carrier = room.Join(0, Team.Tr);
        room.Players.Give(carrier, WeaponId.G22);
        room.Plant(0, carrier);
        room.Players.Play(carrier, 2, plants);
        var gun = (GunController)carrier.Weaponry.CurrentWeapon!;
        Assert.Equal(gun.Parameters.Ammunition.MagazineCapacity, gun.MagazineAmmo);
        room.Players.Play(carrier, 0.05, nothing);
        room.Players.Play(carrier, 0.5, plants);
        Assert.True(gun.MagazineAmmo < gun.Parameters.Ammunition.MagazineCapacity);
    }

    /// <summary>
    /// One player stands 5 away on the negative side of X, one 12 away on the positive side and the
    /// planter 30 away along Z, so damage, direction and reach can be told apart.
    /// </summary>
    [Fact]
    public void The_explosion_hurts_both_sides_and_throws_them_away_from_it()
    {
        using var room = new BombRoom(4);
        PlayerController planter = room.Join(0, Team.Tr);
        PlayerController near = room.Join(1, Team.Ct);
        PlayerController far = room.Join(2, Team.Tr);
        room.Plant(0, planter);
        room.Players.Place(planter, new Vector3(0, 0, 30), 0);
        room.Players.Place(near, new Vector3(-5, 0, 0), 0);
        room.Players.Place(far, new Vector3(12, 0, 0), 0);
        // Kept as a number because the ragdoll is looked up by it once the player is dead.
        int victim = near.OwnerId;
        // Add throws for a key that is already there, so a second hit on the same player would not
        // go unnoticed.
        var hits = new Dictionary<PlayerController, HitData>();
        foreach (PlayerController player in new[] { planter, near, far })
            player.HitController.HitReceived += hit => hits.Add(player, hit);
        // Joins when the bomb is already planted, so it has to learn of the running fuse from the
        // room's state instead of from the event.
        room.Join(3, Team.Ct);
        var late = new BombNotes();
        using (room.Players[3].Enter())
            BombManager.Instance.Listener = late;

        room.Await(bomb => bomb.IsExploded, 31, 0, 1, 2, 3);
        // Gives the body a moment to fall before its ragdoll is fetched. The reference is then
        // kept over the next 2 s, in which the body flies and comes to rest.
        room.Players.Play(planter, 0.3, nothing);
        BipedMap fallen = room.Players.In(0, () => RagdollManager.Instance.GetActive(victim)!.Biped);
        room.Players.Play(planter, 2, nothing);
        // The player stood at X = -5, so the hip has to end up between 1.5 and 11 farther out, on
        // the side away from the bomb.
        Assert.InRange(fallen.RequireBone(BoneId.Hip).Position.X, -16, -6.5f);
        // The four clients must hold the very same time, the late one included; Distinct would
        // show even a tiny difference.
        Assert.Single(Enumerable.Range(0, 4).Select(i => room.Ask(i, bomb => bomb.ExplosionTime)).Distinct());
        // The planter is missing here: at Z = 30 the explosion does not reach them.
        Assert.Equal([near, far], hits.Keys);
        Assert.True(hits[near].Direction.X < -0.9f && hits[far].Direction.X > 0.9f, "Nobody is thrown into an explosion.");
        Assert.InRange(hits[near].FirstHit.Damage, 100, 260);
        Assert.InRange(hits[far].FirstHit.Damage, 10, 90);
        Assert.InRange(far.Health, 10, 95);
        Assert.Equal("exploded, by 1", late.Heard[^1]);
        Assert.DoesNotContain("planted by 1", late.Heard);   // that was before
        Assert.True(late.Heard.Count > 20, "Hardly any beeps.");
    }

    /// <summary>Nobody waits for the master client's word.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_bomb_explodes_though_the_master_goes_in_that_second(bool isLineLost)
    {
        using var room = new BombRoom(3);
        room.Join(0, Team.Ct);
        PlayerController planter = room.Join(1, Team.Tr);
        room.Join(2, Team.Ct);
        room.Plant(1, planter);
        // The fuse burns for 30 s. The time is read from client 1, which stays in the room when
        // client 0 goes.
        double end = room.Ask(1, bomb => bomb.PlantTime) + 30;
        room.Players.RunUntil(() => room.Players.Client(1).ServerTime > end - 15, 16);
        // FuseLeft is a fraction and not a number of seconds: 15 s before the end, 15 / 30 = 0.5
        // is left.
        Assert.Equal(0.5f, room.Ask(2, bomb => bomb.FuseLeft), 0.02f);
        // Only 0.03 s remain, too little for the others to notice the loss and agree on a new
        // master before the fuse ends.
        room.Players.RunUntil(() => room.Players.Client(1).ServerTime > end - 0.03, 31);
        room.Lose(0, isLineLost);
        // Half a second is all the two who remain may take, so waiting for a timeout or a new
        // master would fail here.
        room.Await(bomb => bomb.IsExploded, 0.5, 1, 2);
    }

    /// <summary>
    /// Covers both ways to go, a line that breaks and a proper leave. In both the others must get
    /// exactly one bomb, near the carrier's last place.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_bomb_of_a_carrier_who_goes_on_the_run_falls_where_they_were(bool isLineLost)
    {
        using var room = new BombRoom(3);
        room.Join(0, Team.Ct);
        PlayerController carrier = room.Join(1, Team.Tr);
        PlayerController other = room.Join(2, Team.Tr);
        room.GiveBomb(1, carrier);
        var notes = new BombNotes();
        using (room.Players[0].Enter())
            BombManager.Instance.Listener = notes;
        room.Players.Place(carrier, new Vector3(-20, 0, 20), 0);
        // Three seconds of walking take the carrier from Z = 20 beyond 28, so a drop at an
        // outdated place would miss the range of 2 checked below.
        room.Players.Play(carrier, 3, new PlayerInput { MoveY = 1 });
        Vector3 last = carrier.Transform.Position;
        Assert.True(last.Z > 28);
        room.Lose(1, isLineLost);
        room.Players.RunUntil(() => room.Players.In(2, () => WeaponDropManager.Instance.Drops.Count) == 1, 10);
        room.Players.Play(other, 2, nothing);
        // Visits clients 0 and 2 only, since client 1 is the one that has gone.
        for (int i = 0; i < 3; i += 2)
        {
            WeaponDropController bomb = Assert.Single(room.Players.In(i, () => WeaponDropManager.Instance.Drops));
            Assert.Equal(WeaponId.Bomb, bomb.WeaponId);
            // State.Position is where the fall began and has to match closely. The transform has
            // moved on since then, so it gets a wider range.
            Assert.InRange(Vector3.Distance(bomb.State.Position, last), 0, 2);
            Assert.InRange(Vector3.Distance(bomb.Transform.Position, last), 0, 7);   // it was thrown where they looked
        }

        // The height is set to 0 because the player must stand on the ground, while the bomb's own
        // position may lie above it.
        room.Players.Place(other, room.Players.In(2, () => WeaponDropManager.Instance.Drops[0].Transform.Position) with { Y = 0 }, 0);
        room.Await(bomb => bomb.IsLocalBomber, clients: 2);
        Assert.True(other.Weaponry.HasWeapon(WeaponId.Bomb));
        // Client 2 knows first that it has the bomb; client 0, which keeps the notes, gets time to
        // hear of it.
        room.Players.Run(0.5);
        Assert.Equal(["fallen", "taken by 3"], notes.Heard);
    }

    /// <summary>Nobody threw them, and the bomb is not for the defender.</summary>
    [Fact]
    public void Weapons_of_a_carrier_who_dies_lie_there_and_the_bomb_hides_no_gun()
    {
        using var room = new BombRoom(2);
        PlayerController carrier = room.Join(0, Team.Tr);
        PlayerController defender = room.Join(1, Team.Ct);
        room.Players.Give(carrier, WeaponId.AKR);
        room.GiveBomb(0, carrier);
        room.Players.Place(carrier, new Vector3(0, 0, 30), 0);
        using (carrier.World.Enter())
            carrier.RequestDie();
        room.Players.Play(defender, 2, nothing);
        // Read in the defender's world, so this also shows that both weapons have reached the
        // other client.
        Vector3[] places = room.Players.In(1, static () => WeaponDropManager.Instance.Drops.Select(static drop => drop.Transform.Position).ToArray());
        Assert.Equal(2, places.Length);
        Assert.All(places, static place => Assert.InRange(Vector3.Distance(place, new Vector3(0, 0, 30)), 0, 2));
        // The first drop may be either weapon. Wherever the defender stands, they have to get the
        // rifle and leave the bomb, even if that is the nearer one.
        room.Players.Place(defender, places[0] with { Y = 0 }, 0);
        room.Players.Play(defender, 1, nothing);
        Assert.Equal(WeaponId.Bomb, Assert.Single(room.Players.In(1, static () => WeaponDropManager.Instance.Drops)).WeaponId);
        Assert.True(defender.Weaponry.HasWeapon(WeaponId.AKR));
    }

    /// <summary>The hand reached out of it. The dead look at the bomb from a corner of its site.</summary>
    [Fact]
    public void A_bomb_beside_a_site_belongs_to_it()
    {
        using var room = new BombRoom(1);
        PlayerController carrier = room.Join(0, Team.Tr);
        room.GiveBomb(0, carrier);
        room.Players.Play(carrier, 6, nothing);
        // Calls the manager directly instead of holding the trigger, because only so can the bomb
        // be put at an exact place just beyond the edge.
        using (carrier.World.Enter())
            BombManager.Instance.PlantBomb(new Vector3(4.4f, 0, 0), 0);
        room.Await(bomb => bomb.IsPlanted, clients: 0);
        // The bounds do not contain the bomb, yet its site is the first one. Whoever needs the
        // bomb's site must therefore ask BombSiteOfBomb and not test the bounds.
        Assert.Equal((false, true), room.Ask(0, bomb => (bomb.BombSites[0].Contains(bomb.BombPosition), bomb.BombSiteOfBomb == bomb.BombSites[0])));
    }

    [Fact]
    public void Who_dies_in_the_last_tenth_has_defused_nothing_and_the_next_one_begins_anew()
    {
        using var room = new BombRoom(4);
        PlayerController planter = room.Join(0, Team.Tr);
        PlayerController first = room.Join(1, Team.Ct);
        PlayerController second = room.Join(2, Team.Ct);
        room.Plant(0, planter);
        room.Players.Place(planter, new Vector3(0, 0, 20), 0);
        room.Players.Place(first, BombRoom.Site + new Vector3(0.8f, 0, 0), 0);
        room.Players.Place(second, BombRoom.Site - new Vector3(0.8f, 0, 0), 0);
        // A whole defuse takes a little longer than this, so 3.8 s end between 90 and 99 percent.
        room.Players.Play(first, 3.8, defuses);
        Assert.InRange(((DefuseKitController)first.Weaponry.Kit!).Progress, 0.9f, 0.99f);
        // While one player works at the bomb, the key of a second one has no effect and their kit
        // stays at None.
        room.Players.Play(second, 0.05, defuses);
        Assert.Equal(DefuseKitState.None, ((DefuseKitController)second.Weaponry.Kit!).State);
        using (room.Players[0].Enter())
        {
            var part = new HitboxHit(default, Vector3.One, 1, 100, 80, BoneId.Head, false);
            // The hit is dealt in the planter's world to client 0's copy of the victim, so the
            // death must travel through the room to the one who defuses.
            room.Players.Copy(0, first)!.HitController.Hit(new HitData { WeaponId = WeaponId.AWM, Direction = Vector3.UnitZ, Hits = [part, part] }, planter.HitController);
        }

        room.Players.Play(second, 1, nothing);
        // The second that has passed would have been enough for the rest of the first defuse, so
        // the death must have ended it on each client.
        Assert.All([0, 1, 2], i => Assert.False(room.Ask(i, bomb => bomb.IsDone)));

        var notes = new BombNotes();
        // Set only now, so the notes hold nothing but the second defuse.
        using (second.World.Enter())
            BombManager.Instance.Listener = notes;
        room.Players.Play(second, 4.3, defuses);
        room.Await(bomb => bomb.IsDone, clients: [0, 1, 2]);
        // Joins after the end and must still learn who defused the bomb.
        room.Join(3, Team.Ct);
        Assert.All([0, 1, 2, 3], i => Assert.Equal((true, 3), room.Ask(i, bomb => (bomb.IsDefused, bomb.Defuser!.ActorNumber))));
        Assert.Equal(["defusing", "defused by 3"], notes.Heard.Where(heard => heard != "beep"));
        // About 3.8 + 0.05 + 1 + 4.3 = 9.2 s were played since the plant, which leaves near 21 of
        // the 30 s.
        Assert.InRange(notes.SecondsLeft, 15, 25);
        Assert.Equal(DefuseKitState.None, ((DefuseKitController)second.Weaponry.Kit!).State);
    }

    /// <summary>They would kneel there until it goes off.</summary>
    [Theory]
    [InlineData(4.6, false)]
    [InlineData(3.6, true)]
    public void Who_begins_to_defuse_too_late_is_told_so(double secondsLeft, bool isInVain)
    {
        // A defuse takes about 4 s. Begun with 4.6 s left it can still succeed, with 3.6 s left it
        // can not.
        using var room = new BombRoom(2);
        PlayerController planter = room.Join(0, Team.Tr), defender = room.Join(1, Team.Ct);
        room.Plant(0, planter);
        room.Players.Place(defender, BombRoom.Site + new Vector3(0.8f, 0, 0), 0);
        double end = room.Ask(1, bomb => bomb.DetonationTime);
        room.Players.RunUntil(() => room.Players.Client(1).ServerTime > end - secondsLeft, 31);
        room.Players.Play(defender, 0.4, defuses);
        using World.Scope scope = defender.World.Enter();
        var kit = (ProgressSource)defender.Weaponry.Kit!;
        // IsInProgress is true in both cases: a defuse that comes too late still runs, it is only
        // marked as vain.
        Assert.Equal((true, isInVain), (kit.IsInProgress, kit.IsInVain));
    }

    /// <summary>It may lie on a pile of crates. Then somebody who waits beside it gets it.</summary>
    [Fact]
    public void A_bomb_that_lies_for_a_while_is_reached_from_farther_away()
    {
        using var room = new BombRoom(2);
        PlayerController carrier = room.Join(0, Team.Tr), other = room.Join(1, Team.Tr);
        room.GiveBomb(0, carrier);
        room.Players.Place(carrier, BombRoom.Site, 0);
        room.Players.Place(other, BombRoom.Site + new Vector3(20, 0, 0), 0);
        room.Players.Run(1);
        // The carrier leaves properly, which makes the bomb fall without anybody throwing it.
        room.Lose(0, isLineLost: false);
        room.Players.RunUntil(() => room.Players.In(1, static () => WeaponDropManager.Instance.Drops.Count > 0));
        room.Players.Run(2);
        Vector3 place = room.Players.In(1, static () => WeaponDropManager.Instance.Drops[0].Transform.Position);
        room.Players.Place(other, place with { Y = 0 } + new Vector3(2.2f, 0, 0), 0);
        room.Players.Run(2);
        // At a distance of 2.2 the bomb stays out of reach at first, after it has lain for about 4
        // s. The next line gives it 3 s more, in which the other player does not move.
        Assert.False(room.Ask(1, bomb => bomb.IsLocalBomber));
        room.Await(bomb => bomb.IsLocalBomber, seconds: 3, 1);
    }

    /// <summary>The room hears that it is time only when both would be over.</summary>
    [Fact]
    public void A_defuse_that_would_end_after_the_explosion_has_defused_nothing()
    {
        using var room = new BombRoom(2);
        PlayerController planter = room.Join(0, Team.Tr), defender = room.Join(1, Team.Ct);
        room.Plant(0, planter);
        double end = room.Ask(0, bomb => bomb.DetonationTime);
        room.Players.Place(defender, BombRoom.Site + new Vector3(0.8f, 0, 0), 0);
        // With 3.5 s left, a defuse of about 4 s would end roughly half a second after the
        // explosion.
        room.Players.RunUntil(() => room.Players.Client(1).ServerTime > end - 3.5, 31);
        room.Players.Play(defender, 3, defuses);
        // Both lines break while about 0.5 s is left, so the room learns of neither end when it
        // happens.
        foreach (int client in (int[])[0, 1])
            room.Lose(client, isLineLost: true);
        // When these 3 s are over, both the fuse and the defuse have run out. Once the lines are
        // mended the room has to decide by the times, not by which message comes first.
        room.Players.Play(defender, 3, defuses);
        foreach (int client in (int[])[0, 1])
            room.Players.Line(client).Mend();
        room.Await(bomb => bomb.IsDone, seconds: 3, 0, 1);
        Assert.True(room.Ask(0, bomb => bomb.IsExploded));
    }

    /// <summary>The room tells everything once more to whoever comes back; they are not paid for it again.</summary>
    [Fact]
    public void Who_comes_back_finds_the_bomb_as_it_is_and_hears_nothing_of_how_that_came()
    {
        using var room = new BombRoom(2);
        PlayerController planter = room.Join(0, Team.Tr);
        PlayerController defender = room.Join(1, Team.Ct);
        var notes = new BombNotes();
        using (planter.World.Enter())
            BombManager.Instance.Listener = notes;
        room.Plant(0, planter);
        // What led up to the loss of the line is forgotten, so anything but a beep found later
        // must come from the return.
        notes.Heard.Clear();
        room.Lose(0, isLineLost: true);
        room.Players.Place(defender, BombRoom.Site + new Vector3(0.8f, 0, 0), 0);
        room.Players.Play(defender, 4.3, defuses);
        room.Await(bomb => bomb.IsDefused, clients: 1);
        // The client must have noticed the loss before it is told to reconnect.
        room.Players.RunUntil(() => !room.Players.Client(0).IsConnected);
        room.Players.In(0, () =>
        {
            room.Players.Line(0).Mend();
            RelayTasks.ReconnectAndRejoin(isMessageQueueRunning: true).Forget();
            return true;
        });
        // Exists is asked before Instance, because the manager may not be there yet while the
        // client is coming back.
        room.Players.RunUntil(() => room.Players.Client(0).InRoom && room.Players.In(0, static () => BombManager.Exists && BombManager.Instance.IsDefused));
        Assert.Equal((1, 2), room.Ask(0, bomb => (bomb.Planter!.ActorNumber, bomb.Defuser!.ActorNumber)));
        // The listener must survive the return, otherwise the empty notes would prove nothing.
        Assert.Same(notes, room.Ask(0, bomb => bomb.Listener));
        Assert.DoesNotContain(notes.Heard, heard => heard != "beep");
    }

    /// <summary>The room hears of the wish when the key is up already.</summary>
    [Fact]
    public void A_short_press_defuses_nothing()
    {
        using var room = new BombRoom(2, new LineQuality(0.1, 0, 0));
        PlayerController planter = room.Join(0, Team.Tr);
        PlayerController defender = room.Join(1, Team.Ct);
        room.Plant(0, planter);
        room.Players.Place(planter, new Vector3(0, 0, 20), 0);
        room.Players.Place(defender, BombRoom.Site + new Vector3(0.8f, 0, 0), 0);
        room.Players.Play(defender, 0.02, defuses);
        // The wish is still on its way when the key has been up for no time at all, which is the
        // case this test needs.
        Assert.True(room.Ask(1, bomb => bomb.IsDefuseRequestPending));
        // Five seconds are longer than a whole defuse, so one that the late answer had started
        // would be finished by now.
        room.Players.Play(defender, 5, nothing);
        Assert.False(room.Ask(0, bomb => bomb.IsDone));
    }

    /// <summary>
    /// Client 2 sends calls in the name of others, before and after the plant. None may change
    /// anything on any client, while the carrier's own plant still works.
    /// </summary>
    [Fact]
    public void Nobody_acts_for_others()
    {
        using var room = new BombRoom(3);
        room.Join(0, Team.Ct);
        PlayerController carrier = room.Join(1, Team.Tr);
        PlayerController cheat = room.Join(2, Team.Ct);
        room.GiveBomb(1, carrier);
        int victim = carrier.NetView.ViewId, own = cheat.NetView.ViewId;
        Tell("FixInactiveBomberViaServer", victim, default(Vector3), Vector3.UnitX);
        Tell("PlantBombViaServer", victim, BombRoom.Site, 0f);
        Tell("ClearViaServer");
        Drop(own);
        Drop(victim);
        Assert.True(carrier.Weaponry.HasWeapon(WeaponId.Bomb));

        room.Players.Place(carrier, BombRoom.Site, 0);
        room.Players.Play(carrier, 0.7, nothing);
        room.Players.Play(carrier, 3.5, plants);
        room.Await(bomb => bomb.IsPlanted, clients: 0);
        // Names the defender on client 0 as the one who defuses, though the call comes from client
        // 2.
        Tell("StartDefuseViaServer", room.Players.Own(0)!.NetView.ViewId, -1);
        Tell("DoneViaServer");
        room.Players.Play(carrier, 5, nothing);
        Assert.All([0, 1, 2], i => Assert.True(room.Ask(i, bomb => bomb.IsPlanted && !bomb.IsDone)));
        // Player 3 is client 2. The refused calls must leave errors under that name, and taking
        // them out keeps them from counting as unexpected ones.
        Assert.True(room.Players.Log.TakeErrors("Player 3 ") > 0);

        // Sends a call from client 2 and then plays 0.3 s, so that it has arrived and had its
        // effect, if any, before the next step.
        void Tell(string call, params object?[] arguments)
        {
            using (cheat.World.Enter())
                BombManager.Instance.NetView.Call(call, CallKeeping.InRoom, arguments);
            room.Players.Play(carrier, 0.3, nothing);
        }

        // Announces a fallen bomb for the given owner. Neither the sender's own view nor that of
        // the carrier may bring a drop into being on any client.
        void Drop(int owner)
        {
            var state = new WeaponDropState(0, WeaponId.Bomb, 0, Vector3.UnitY, default, default, owner, 0, 0);
            using (cheat.World.Enter())
                WeaponDropManager.Instance.NetView.Call("DropViaServer", CallKeeping.InRoom, NetRecord.ToBytes(state));
            room.Players.Play(carrier, 0.3, nothing);
            Assert.All([0, 1, 2], i => Assert.Empty(room.Players.In(i, () => WeaponDropManager.Instance.Drops)));
        }
    }

    /// <summary>
    /// Turns each event into a short text in the order of arrival, so a test can compare a whole
    /// course of events at once. A missing player leaves the number empty, as in "planted by ".
    /// </summary>
    sealed class BombNotes : BombListener
    {
        public List<string> Heard { get; } = [];

        /// <summary>
        /// Stays 0 until a defuse has been reported.
        /// </summary>
        public float SecondsLeft { get; private set; }

        public void OnBombReceived() => Heard.Add("received");

        public void OnBombFallen() => Heard.Add("fallen");

        public void OnBombTaken(RelayPlayer carrier) => Heard.Add($"taken by {carrier.ActorNumber}");

        public void OnPlantOutsideSite() => Heard.Add("outside");

        public void OnPlantStarted() => Heard.Add("planting");

        public void OnBombPlanted(RelayPlayer? planter, float detonationDuration) => Heard.Add($"planted by {planter?.ActorNumber}");

        public void OnBombBeep() => Heard.Add("beep");

        public void OnBombExploded(RelayPlayer? planter) => Heard.Add($"exploded, by {planter?.ActorNumber}");

        public void OnDefuseStarted() => Heard.Add("defusing");

        public void OnBombDefused(RelayPlayer? defuser, float time)
        {
            Heard.Add($"defused by {defuser?.ActorNumber}");
            SecondsLeft = time;
        }
    }
}
