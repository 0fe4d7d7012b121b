/*
 * Checks which enter, stay and exit calls the two sides of a trigger touch receive. The
 * constructor sets up a zone, a ground below it and a player out of reach, each side with a
 * Witness that writes down what it is told. xUnit makes a new instance per test, so each begins
 * with that scene. The tests move or change one side, run a few frames and take the news, which
 * also clears it for the next check.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests;

public sealed class TriggerTests
{
    readonly SolidWorld world = new();
    readonly BoxCollider zone;
    readonly Witness atZone;
    readonly SceneObject player;
    readonly Witness atPlayer;

    public TriggerTests()
    {
        zone = world.Box(new(0, 0, 10), new(4, 4, 4), name: "zone");
        zone.IsTrigger = true;
        atZone = zone.Owner.Add<Witness>();
        // The top of the ground lies at -2, just where the zone ends, so the two do touch.
        world.Box(new(0, -3, 10), new(40, 2, 40), name: "ground");

        player = new SceneObject("player");
        player.Add(new CharacterMover());
        atPlayer = player.Add<Witness>();
        world.Run(0.1);
        Assert.Empty(atZone.TakeNews());   // nobody is near, and the ground doesn't move
    }

    [Fact]
    public void Both_sides_hear_enter_stay_and_exit()
    {
        // The zone reaches from 8 to 12 in Z, so this puts the player inside it without a walk.
        player.Transform.Position = new Vector3(0, 0, 9);
        world.Run(1 / 60.0);
        Assert.Equal(["enter player"], atZone.TakeNews());
        Assert.Equal(["enter zone"], atPlayer.TakeNews());
        // Two frames bring two stays: one per frame, and no second enter.
        world.Run(2 / 60.0);
        Assert.Equal(["stay player", "stay player"], atZone.TakeNews());
        player.Transform.Position = new Vector3(0, 0, 1);
        world.Run(2 / 60.0);
        Assert.Equal(["exit player"], atZone.TakeNews());
        // Only the last entry is checked, so the player may hear of a stay before the exit.
        Assert.Equal("exit zone", atPlayer.TakeNews()[^1]);
    }

    [Theory]
    [InlineData("player deactivated")]
    [InlineData("player destroyed")]
    [InlineData("zone deactivated")]
    [InlineData("zone destroyed")]
    [InlineData("collider switched off")]
    [InlineData("no trigger any more")]
    public void The_touch_ends_however_a_side_goes(string way)
    {
        player.Transform.Position = new Vector3(0, 0, 9);
        world.Run(1 / 60.0);
        // The enters are taken out here, so that only what follows the change is left to judge.
        atZone.TakeNews();
        atPlayer.TakeNews();

        switch (way)
        {
            case "player deactivated": player.Active = false; break;
            case "player destroyed": world.World.Destroy(player); break;
            case "zone deactivated": zone.Owner.Active = false; break;
            case "zone destroyed": world.World.Destroy(zone.Owner); break;
            case "collider switched off": zone.Enabled = false; break;
            case "no trigger any more": zone.IsTrigger = false; break;
        }

        world.Run(3 / 60.0);
        // A destroyed side can't be asked, but a deactivated one still exists and must have heard
        // the end. Stays are passed over; of the rest there has to be exactly one, so neither a
        // second exit nor a new enter goes unnoticed.
        if (atZone.Exists())
            Assert.Equal("exit player", Assert.Single(atZone.TakeNews(), news => !news.StartsWith("stay", StringComparison.Ordinal)));
        if (atPlayer.Exists())
            Assert.Equal("exit zone", Assert.Single(atPlayer.TakeNews(), news => !news.StartsWith("stay", StringComparison.Ordinal)));
    }

    /// <summary>Each side must hear as many ends as beginnings, or a counter in a zone never comes back to 0.</summary>
    [Fact]
    public void A_side_that_goes_while_it_is_told_leaves_no_half_touch()
    {
        // Whichever side is told first makes the player go in the middle of the telling, so the
        // test doesn't depend on the order of the two.
        atPlayer.OnEnter = () => player.Active = false;
        atZone.OnEnter = () => player.Active = false;
        player.Transform.Position = new Vector3(0, 0, 9);
        world.Run(0.1);
        string[] heard = [.. atZone.TakeNews(), .. atPlayer.TakeNews()];
        Assert.Equal(heard.Count(n => n.StartsWith("enter", StringComparison.Ordinal)), heard.Count(n => n.StartsWith("exit", StringComparison.Ordinal)));
        // Without any touch the counts would agree at 0 and 0, and the test would prove nothing.
        Assert.NotEmpty(heard);
    }

    [Fact]
    public void Layers_that_don_t_meet_don_t_touch()
    {
        // The zone is on layer 0, the default of SolidWorld.Box, and the player moves to 5.
        world.World.Physics.SetLayersMeet(0, 5, false);
        player.Layer = 5;
        player.Transform.Position = new Vector3(0, 0, 9);
        world.Run(0.1);
        Assert.Empty(atZone.TakeNews());
    }

    /// <summary>A trigger that a player carries meets another trigger only because it has a body, and never its own carrier.</summary>
    [Fact]
    public void A_carried_trigger_with_a_body_touches_other_triggers()
    {
        player.Layer = 5;
        // Keeps the player itself from touching the zone, so whatever the zone hears comes from
        // the ears.
        world.World.Physics.SetLayersMeet(0, 5, false);
        var ears = new SceneObject("ears", player);
        ears.Add(new BoxCollider { IsTrigger = true });
        ears.Add(new RigidBody { IsKinematic = true });
        Witness atEars = ears.Add<Witness>();
        player.Transform.Position = new Vector3(0, 0, 9);
        world.Run(1 / 60.0);
        Assert.Equal(["enter zone"], atEars.TakeNews());
        Assert.Equal(["enter ears"], atZone.TakeNews());
        // The player hears neither of the zone nor of the trigger it carries.
        Assert.Empty(atPlayer.TakeNews());
    }

    sealed class Witness : Component
    {
        readonly List<string> news = [];

        public Action? OnEnter { get; set; }

        public override void OnTriggerEnter(Collider other)
        {
            // Written down before the callback runs, so the enter is on record even if the
            // callback switches the player off.
            news.Add($"enter {other.Owner.Name}");
            OnEnter?.Invoke();
        }

        public override void OnTriggerStay(Collider other) => news.Add($"stay {other.Owner.Name}");

        public override void OnTriggerExit(Collider other) => news.Add($"exit {other.Owner.Name}");

        /// <summary>
        /// Hands out a copy and empties the list, so each call tells only what has happened since
        /// the one before.
        /// </summary>
        public string[] TakeNews()
        {
            string[] taken = [.. news];
            news.Clear();
            return taken;
        }
    }
}
