/*
 * Plays whole matches of six simulated clients to their end and takes a null from the match's run
 * as the sign that no client's view disagreed with the others. Each test shortens a game mode,
 * gives every client a plan, either calm or drawn with disturbances, and then checks that enough
 * happened for the silence to mean something. One test goes the other way: it spoils the health in
 * a single client's world and demands that the match reports it. Another adds up the collected
 * statistics and compares them with the kills that the match itself counted.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.App.Simulations.Match;
using Quorvane.Zandrove.App.Tests.Services;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tools;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.Simulations;

/// <summary>Short matches of what <c>./run simulate match</c> plays at length.</summary>
public sealed class MatchTests
{
    const int Players = 6;
    /// <summary>
    /// In simulated seconds. The quick deathmatch needs 4 + 45 of them plus its transitions, so a
    /// match that comes near the limit has got stuck; the longer modes get twice as much.
    /// </summary>
    const double Limit = 120;
    const int FrameRate = 30;

    /// <summary>
    /// Shared by several tests. They derive their own variants by "with", which copies the mode and
    /// leaves this one as it is.
    /// </summary>
    static readonly GameMode quick = SimulatedMode.Find(GameModeNames.Deathmatch).Mode
        .With(static (DeathmatchSettings rules) => rules with { MaxPlayers = Players, WarmupDuration = 4, DeathMatchDuration = 45 });

    /// <summary>Also while players come, leave and lose the line: <see cref="MatchWatches"/> compares the sides' points with the kills, too.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(4)]
    public void All_clients_see_the_same_match(int seed)
    {
        // One generator serves all plans in turn, so the plan of client 3 depends on what was
        // drawn for clients 0 to 2.
        var random = new WorldRandom((ulong)seed);
        ClientPlan[] plans = [.. Enumerable.Range(0, Players).Select(i => ClientPlan.Draw(i, random, 25))];
        using var match = new SimulatedMatch(quick, seed, plans, frameRate: FrameRate);
        Assert.Null(match.Run(Limit));
        // A match in which nobody met would also end without a fault, so a null alone proves
        // little.
        Assert.True(match.Comparisons > 1000 && match.Kills > 0, $"Hardly anything was compared: {match.Comparisons} frames, {match.Kills} kills.");
    }

    /// <summary>
    /// The counterpart of the tests that expect null: it shows that the comparison can fail at all,
    /// and that it names the right player.
    /// </summary>
    [Fact]
    public void One_skipped_hit_is_noticed()
    {
        // Calm plans, so that the listener below is the only disturbance that the test brings in.
        using var match = new SimulatedMatch(quick, seed: 1, [.. Enumerable.Range(0, Players).Select(ClientPlan.Calm)], frameRate: FrameRate);
        var forgetful = new ForgetfulClient();
        string? fault = null;
        while (fault == null && match.Seconds < Limit)
        {
            // Listeners belong to the world that is entered, so only client 3 forgets. This is
            // repeated before each step because the game there doesn't run from the start; the
            // listener itself acts just once, however often it is called.
            using (match.WorldOf(3).Enter())
            {
                if (GameController.Instance is { IsStateMachineRunning: true })
                    HitManager.Instance.AddListener(forgetful);
            }

            fault = match.Step();
        }

        // If the limit passes without a fault, "nothing" takes its place and the assertion fails
        // with a readable text.
        Assert.Contains($"health of {forgetful.Victim}", fault ?? "nothing");
    }

    [Fact]
    public void Statistics_and_what_the_services_keep_of_them_add_up_to_what_everybody_saw()
    {
        var collectors = new List<PlayerStatsCollector>();
        int stabs = 0;
        // The mode's own controller is still made by the quick mode; the wrapper only hangs a
        // collector and a kill counter on each one. Both lists are filled while the match runs, so
        // they may be read only after it.
        GameMode counted = quick with
        {
            CreateController = rules =>
            {
                GameController game = quick.CreateController(rules);
                collectors.Add(new SceneObject("Statistics").Add(new PlayerStatsCollector { Game = game }));
                // Whatever wasn't done with a gun counts as a stab. All games add to the same
                // number, and the sums below hold only if each such kill is counted once among
                // them.
                game.PlayerKilled.AddListener(hit => stabs += hit.WeaponParameters is GunParameters ? 0 : 1);
                return game;
            },
        };
        using var match = new SimulatedMatch(counted, seed: 3, [.. Enumerable.Range(0, Players).Select(ClientPlan.Calm)], frameRate: FrameRate);
        Assert.Null(match.Run(Limit));
        GunStats[] guns = [.. collectors.SelectMany(player => player.Guns.Values)];
        // With 10 kills, 2 of them stabs, the collectors must hold 10 deaths and the guns 8 kills.
        Assert.Equal((match.Kills, match.Kills), (collectors.Sum(player => player.Deaths), guns.Sum(gun => gun.Kills) + stabs));
        // Headshots are counted among kills here, not among hits, hence the order headshots,
        // kills, hits.
        Assert.All(guns, gun => Assert.True(gun.Kills <= gun.Hits && gun.Headshots <= gun.Kills));
        Assert.True(guns.Sum(gun => gun.Shots) > guns.Sum(gun => gun.Hits) && match.Kills > 0, $"{match.Kills} kills");

        using var services = new QuickServices();
        IReadOnlyDictionary<string, long>[] stored = [.. collectors.Select((player, i) => services.Keep(i + 1, player.BuildMessage()))];
        // The stored kills are those of guns alone: in the example of 10 kills with 2 stabs, 10
        // deaths and 8 kills.
        Assert.Equal((match.Kills, match.Kills - stabs), (stored.Sum(player => player["deaths"]), stored.Sum(player => player["kills"])));
        Assert.Equal(guns.Sum(gun => gun.Shots), stored.Sum(player => player["shots"]));
    }

    /// <summary>With the same disturbances; the levels are compared with kills and deaths.</summary>
    [Fact]
    public void Players_of_an_arms_race_earn_every_weapon()
    {
        const int weapons = 2;   // each takes a kill at least: that of the leader is enough
        GameMode mode = SimulatedMode.Find(GameModeNames.ArmsRace).Mode
            .With(static (ArmsRaceSettings rules) => rules with { MaxPlayers = Players, WarmupDuration = 4, Weapons = rules.Weapons[..weapons] });
        var random = new WorldRandom(5);
        using var match = new SimulatedMatch(mode, seed: 5, [.. Enumerable.Range(0, Players).Select(i => ClientPlan.Draw(i, random, 25))], frameRate: FrameRate);
        Assert.Null(match.Run(2 * Limit));
        Assert.True(match.Kills >= weapons, $"{match.Kills} kills can't have decided it.");
    }

    /// <summary>Also while players come, leave and lose the line: <see cref="MatchWatches"/> compares winners, points, money and the bomb.</summary>
    [Fact]
    public void Rounds_go_to_the_side_that_has_won_them()
    {
        GameMode mode = SimulatedMode.Find(GameModeNames.Defuse).Mode
            .With(static (DefuseSettings rules) => rules with { MaxPlayers = Players, WarmupTime = 4, RoundRunningTime = 25 });
        var random = new WorldRandom(6);
        using var match = new SimulatedMatch(mode, seed: 6, [.. Enumerable.Range(0, Players).Select(i => ClientPlan.Draw(i, random, 25))], frameRate: FrameRate);
        Assert.Null(match.Run(2 * Limit));
        Assert.True(match.Comparisons > 1000, "Hardly anything was compared.");
    }

    /// <summary>Gives back what the first hit took.</summary>
    sealed class ForgetfulClient : HitListener
    {
        /// <summary>
        /// Actor number of the player whose hit was undone; 0 means that none was yet.
        /// </summary>
        public int Victim { get; private set; }

        public void OnHitEvent(HitEventArgs hit)
        {
            // A deadly hit is passed over, and the next one that leaves its victim alive is taken
            // instead.
            if (Victim != 0 || hit.Victim.IsDead())
                return;
            Victim = hit.Victim.ActorNumber;
            // After a hit of 40, this client sees 100 again where the others see 60.
            hit.Victim.SetHealth(hit.Victim.GetHealth() + hit.Damage);
        }
    }
}
