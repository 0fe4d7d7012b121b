/*
 * Plays bomb-mode rounds in a simulated match of five clients, four from the start and one who
 * enters late, and checks money, guns, scores, messages and marks as each client sees them. The
 * static accessors read whichever client's world is current, so they are used inside In, which
 * enters that world for one call. RunUntil moves the shared match forward until a client's
 * condition holds, and fails on a fault or after a time limit; RunToRound builds on it. Tests that
 * need other times dispose the first match and begin another with changed settings.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.App.Simulations.Match;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.Simulations;

/// <summary>What rounds of the bomb mode bring and take. The players stand still, so that only the rules decide.</summary>
public sealed class RoundTests : IDisposable
{
    /// <summary>
    /// Counts those who are there from the start, with indexes 0 to 3. The latecomer has index 4,
    /// so loops up to and including Players reach that client too.
    /// </summary>
    const int Players = 4;
    const int StartMoney = 600;

    /// <summary>Nobody is there earlier who has walked.</summary>
    const double SecondsToSite = 9;

    /// <summary>
    /// Shared by the tests and not changed by them: a test that needs other times derives a copy
    /// using "with".
    /// </summary>
    static readonly GameMode mode = ShortRounds();

    /// <summary>The last player comes when the others have begun.</summary>
    SimulatedMatch match = Begin(mode);

    /// <summary>
    /// Has a meaning only while a client's world is entered. The cast holds because the matches
    /// here are played in the bomb mode.
    /// </summary>
    static DefuseController Game => (DefuseController)GameController.Instance!;

    static GameStateView Line => Game.GameView.GetView<GameStateView>();

    static WeaponryController Weaponry => Game.LocalPlayer!.Weaponry;

    static int Money => GameController.LocalRoomPlayer.GetMoney();

    public void Dispose() => match.Dispose();

    /// <summary>
    /// Follows one defender and one attacker through two rounds that the defenders win. Both get an
    /// M4, but only the attacker dies, so a single run shows what survival keeps and what death
    /// takes.
    /// </summary>
    [Fact]
    public void Survivors_keep_their_guns_and_lost_rounds_pay_more_each_time()
    {
        RunToRound(1);
        int defender = Find(Team.Ct), attacker = Find(Team.Tr);
        foreach (int player in new[] { defender, attacker })
        {
            Assert.Equal((StartMoney, "G22 Knife"), (In(player, static () => Money), WeaponsOf(player)));
            In(player, static () => Game.GiveWeaponById(WeaponId.M4));
        }

        // Bombs also waits until the four clients know of a carrier, so this checks that exactly
        // one of them holds the bomb.
        Assert.Equal(1, Bombs());
        Assert.Equal((50, 150, 600), In(0, static () => (RewardFor(WeaponId.AWM), RewardFor(WeaponId.M4), RewardFor(WeaponId.Knife))));
        RunUntil(static () => Game.CurrentStateId == GameStateId.RoundRunning, attacker);
        In(attacker, static () => Game.RequestDie());

        // Bodies come one after the other, but nobody has fallen in a round that begins.
        RunUntil(static () => Game.CurrentStateId == GameStateId.RoundEnding, defender);
        Assert.Equal(1, In(defender, CountSkulls));
        // The client has to be seen in the next state before the count: skulls of the last round
        // must be gone as soon as the new one starts, not only when it runs.
        RunUntil(static () => Game.CurrentStateId == GameStateId.RoundStarting, defender);
        Assert.Equal(0, In(defender, CountSkulls));

        RunToRound(2);
        // 600 + 1700 for the won round makes 2300. The M4 is still there and in hand, as the
        // defender did not die.
        Assert.Equal((StartMoney + 1700, "M4 G22 Knife", WeaponId.M4), (In(defender, static () => Money), WeaponsOf(defender), In(defender, static () => Weaponry.CurrentWeapon!.Id)));
        // 600 + 1000 for the first lost round makes 1600, and the M4 went with the body.
        Assert.Equal((StartMoney + 1000, "G22 Knife"), (In(attacker, static () => Money), WeaponsOf(attacker)));
        RunUntil(static () => Game.CurrentStateId >= GameStateId.RoundStarting, Players);   // who comes late
        // The latecomer has the plain 600, without pay for a round not played, and the bomb is
        // still there only once.
        Assert.Equal((1, StartMoney), (Bombs(), In(Players, static () => Money)));

        RunToRound(3);
        // The winner's pay stays the same, 600 + 1700 + 1700 = 4000, while the second loss in a
        // row brings 1250 instead of 1000: 600 + 1000 + 1250 = 2850.
        Assert.Equal((StartMoney + 1700 + 1700, StartMoney + 1000 + 1250), (In(defender, static () => Money), In(attacker, static () => Money)));
        Assert.Equal((2, 0), In(0, static () => (RelayNetwork.Client.Room!.GetTeamScore(Team.Ct), RelayNetwork.Client.Room!.GetTeamScore(Team.Tr))));
    }

    /// <param name="areDefendersNear">The bomb kills them, too: that is its planter's merit all the same.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_planted_bomb_wins_the_round_though_no_attacker_is_left(bool areDefendersNear)
    {
        match.Dispose();
        // The round must outlast SecondsToSite: with the usual 4 seconds it would be over before 9
        // have passed. The ending takes 3 seconds because the camera is checked after 2.5 of them.
        match = Begin(mode with { Settings = (DefuseSettings)mode.Settings with { RoundRunningTime = 12, RoundEndingTime = 3 } });
        RunToRound(1);
        Assert.Equal(1, Bombs());
        int planter = Enumerable.Range(0, Players).First(player => In(player, static () => BombManager.Instance.IsLocalBomber));
        // Taken from the other end of the list and not the planter, so this is a second attacker,
        // who shows what the team gets without the planter's share.
        int other = Enumerable.Range(0, Players).Last(player => In(player, static () => GameController.LocalTeam == Team.Tr) && player != planter);
        // A plant is accepted only after the time that a walk to the site takes. The planter
        // stands still and merely names the place, so waiting stands in for the walk.
        RunUntil(static () => Game.CurrentStateId == GameStateId.RoundRunning && GameRpcHelper.GetStateElapsedTime() > SecondsToSite, planter);
        In(planter, static () => BombManager.Instance.PlantBomb(BombManager.Instance.BombSites[0].Transform.Position, 0));
        foreach (int attacker in new[] { planter, other })
        {
            // Each attacker waits until their own client knows of the planted bomb. Their deaths
            // thus come after the planting, and the bomb alone has to win the round.
            RunUntil(static () => Game.CurrentStateId == GameStateId.BombPlanted, attacker);
            In(attacker, static () => Game.RequestDie());
        }

        // Includes the latecomer, who may have joined the defenders. Clients without a living
        // defender's body fail the pattern and are left alone.
        for (int i = 0; i <= Players && areDefendersNear; i++)
        {
            if (In(i, static () => Game.LocalPlayer is { Team: Team.Ct }))
                In(i, static () => Game.LocalPlayer!.Transform.Position = BombManager.Instance.BombPosition);
        }

        RunUntil(static () => Game.CurrentStateId == GameStateId.RoundEnding, planter);
        Assert.Equal(areDefendersNear, In(planter, static () => RelayNetwork.Client.Room!.Players.IsTeamEliminated(Team.Ct)));
        // Winner, player and reason are compared as one value, built from the planter's own view
        // of the room. The reason stays the planting even when the explosion has killed the other
        // team.
        Assert.Equal(new WinTeam(Team.Tr, In(planter, static () => GameController.LocalRoomPlayer), MvpReason.PlantingBomb), In(planter, static () => RelayNetwork.Client.Room!.GetRoundWinner()));
        if (areDefendersNear)
        {
            // They look at what has killed them: not at the ground where the bomb stood, but at its fire.
            int defender = Find(Team.Ct);
            RunUntil(static () => GameRpcHelper.GetStateElapsedTime() > 2.5, defender);
            // The aim is 5 above the bomb's place. A cosine of 0.99 allows about 8 degrees beside
            // the middle of the picture, and the upper bound leaves room for rounding.
            Assert.InRange(In(defender, static () => CosineTo(BombManager.Instance.BombPosition + new Vector3(0, 5, 0))), 0.99f, 1.01f);
        }

        RunToRound(2);
        // The planter ends with 10 + 5 - 10 = 5 points and the other attacker with -10, since both
        // gave themselves up.
        const int plant = 10, explosion = 5, givingUp = -10;
        // The planter gets 200 on top of the team's 1700: 600 + 200 + 1700 = 2500. The other
        // attacker has 2300, without praise.
        Assert.Equal((StartMoney + 200 + 1700, 1, plant + explosion + givingUp), In(planter, Read));
        Assert.Equal((StartMoney + 1700, 0, givingUp), In(other, Read));
        Assert.Equal(StartMoney + 1000, In(Find(Team.Ct), static () => Money));

        static (int Money, int Praises, int Points) Read() => (Money, GameController.LocalRoomPlayer.GetMvpCount(), GameController.LocalRoomPlayer.GetPlayerScore());
    }

    /// <summary>
    /// The planter never leaves their place, so that client is the far one: it has to learn of the
    /// defusing from the alert, which must be gone again when the winners are shown.
    /// </summary>
    [Fact]
    public void Whoever_is_far_away_reads_that_the_bomb_is_defused()
    {
        match.Dispose();
        match = Begin(mode with { Settings = (DefuseSettings)mode.Settings with { RoundRunningTime = 12, AfterDefuseTime = 1, RoundEndingTime = 4 } });
        RunToRound(1);
        Assert.Equal(1, Bombs());
        int planter = Enumerable.Range(0, Players).First(player => In(player, static () => BombManager.Instance.IsLocalBomber));
        int defender = Find(Team.Ct);
        RunUntil(static () => Game.CurrentStateId == GameStateId.RoundRunning && GameRpcHelper.GetStateElapsedTime() > SecondsToSite, planter);
        In(planter, static () => BombManager.Instance.PlantBomb(BombManager.Instance.BombSites[0].Transform.Position, 0));
        RunUntil(static () => Game.CurrentStateId == GameStateId.BombPlanted, defender);
        // The defender is put on the bomb and presses the key in the same step. Nothing releases
        // it here, so the defusing can go on while RunUntil plays.
        In(defender, static () =>
        {
            Game.LocalPlayer!.Transform.Position = BombManager.Instance.BombPosition;
            ((ScriptedInput)World.Current.Input.Source).Press(Key.E);
        });
        RunUntil(static () => BombManager.Instance.IsDefused, planter);
        Assert.Contains(In(planter, static () => LocalizedTerms.Defuse.BombDefused), In(planter, Alert));
        RunUntil(static () => Game.GameView.GetView<WinnersView>().IsVisible, planter);
        Assert.Empty(In(planter, Alert));
        Assert.Equal((Team.Ct, MvpReason.DefusingBomb), In(planter, static () => (RelayNetwork.Client.Room!.GetRoundWinner().Team, RelayNetwork.Client.Room!.GetRoundWinner().MvpCode)));
        // Defusing pays like planting, 600 + 200 + 1700 = 2500, and brings 15 points.
        Assert.Equal((StartMoney + 200 + 1700, 15), In(defender, static () => (Money, GameController.LocalRoomPlayer.GetPlayerScore())));

        // What survivors pick up now is told below the strip that says who has won.
        In(planter, static () => Game.GameView.GetView<AlertView>().ShowAlert("You took the P90."));
        // Half a second of play lets the new alert take its place before it is measured, and has
        // to pass without a fault.
        Assert.Equal("nothing", FindFault(0.5));
        // Heights on the screen grow upwards, so lower edge minus upper edge is the gap between
        // strip and alert. Zero or less would mean that they touch or overlap.
        Assert.InRange(In(planter, static () => LowerEdge(Announcement()) - UpperEdge(Game.GameView.GetView<AlertView>().Rectangle)), 1, 20);

        static Rectangle Announcement() => Game.GameView.GetView<WinnersView>().Owner.GetAllBelow<Rectangle>().First(static place => place.Owner.Name == "Round");

        static float LowerEdge(Rectangle place) => place.ToScreen(new Vector2(0, place.Area.Y)).Y;

        static float UpperEdge(Rectangle place) => place.ToScreen(new Vector2(0, place.Area.Top)).Y;

        // Gives an empty array while the alert is hidden, so that old words in its texts do not
        // count as shown.
        static string[] Alert() =>
            Game.GameView.GetView<AlertView>() is { IsVisible: true } alert ? [.. alert.Owner.GetAllBelow<Text>().Select(static text => text.Value)] : [];
    }

    /// <summary>They were away, so they live some seconds later than the others, and the round waits for somebody who can carry the bomb.</summary>
    [Fact]
    public void Attackers_who_come_late_have_the_whole_round_to_plant()
    {
        const int running = 14;
        match.Dispose();
        match = Begin(mode with { Settings = (DefuseSettings)mode.Settings with { RoundRunningTime = running } });
        RunUntil(static () => Game.CurrentStateId == GameStateId.Starting, 0);
        int[] attackers = [.. Enumerable.Range(0, Players).Where(player => In(player, static () => GameController.LocalTeam == Team.Tr))];
        foreach (int attacker in attackers)
        {
            // Pausing and going on at once, while the match starts, makes this client one who was
            // away, without any match time passing between the two calls.
            In(attacker, static () =>
            {
                World.Current.SetPaused(true);
                World.Current.SetPaused(false);
            });
        }

        // Plants in the last of the 14 seconds. This is accepted only if the running time counts
        // from when the round began to run, not from when it was set up.
        RunUntil(static () => Game.CurrentStateId == GameStateId.RoundRunning && GameRpcHelper.GetStateElapsedTime() > running - 1, 0);
        double waited = In(0, static () => RelayNetwork.Client.Room!.GetStateStartTime() - RelayNetwork.Client.Room!.GetRoundStartTime());
        // The round starts to run 8 to 20 seconds after its start time, though RoundStartingTime
        // is only 2: it has waited for the attackers.
        Assert.InRange(waited, 8, 20);
        int planter = attackers.First(player => In(player, static () => BombManager.Instance.IsLocalBomber));
        In(planter, static () => BombManager.Instance.PlantBomb(BombManager.Instance.BombSites[0].Transform.Position, 0));
        // Stops at whichever later state comes first, so that a round which ended instead of
        // accepting the bomb fails in the next line and not by running out of time.
        RunUntil(static () => Game.CurrentStateId > GameStateId.RoundRunning, planter);
        Assert.Equal(GameStateId.BombPlanted, In(planter, static () => Game.CurrentStateId));
    }

    [Fact]
    public void Everybody_reads_at_the_beginning_of_a_round_what_they_have_to_do()
    {
        RunToRound(1);
        for (int i = 0; i < Players; i++)
        {
            // The waiting is the check: if the right words do not come, RunUntil fails at its
            // limit. The carrier is asked for first, as the carrier is an attacker too and would
            // otherwise be expected to read the general goal.
            RunUntil(
                static () => Game.GameView.GetView<RoundTitleView>().Owner.FindBelow("Note")!.Require<Text>().Value
                    == (BombManager.Instance.IsLocalBomber ? LocalizedTerms.Defuse.YouCarryBomb
                        : GameController.LocalTeam == Team.Ct ? LocalizedTerms.Defuse.GoalOfDefenders : LocalizedTerms.Defuse.GoalOfAttackers),
                i);
        }
    }

    /// <summary>The title was gone, or had passed behind the shop, and players stood there for five seconds without a word.</summary>
    [Fact]
    public void Players_read_when_they_may_move_and_what_to_do_then()
    {
        match.Dispose();
        // Six seconds leave time for the whole sequence: the line beside the shop, its absence
        // while the title shows, and its return before the round runs.
        match = Begin(mode with { Settings = (DefuseSettings)mode.Settings with { RoundStartingTime = 6 } });
        RunToRound(1);
        int defender = Find(Team.Ct);

        // The shop hides the title, and has a clock of its own.
        In(defender, static () => Game.GameView.GetView<WeaponBuyView>().Show());
        RunUntil(static () => Line.IsVisible && Reads(LocalizedTerms.Defuse.Begins), defender);
        // The title still counts as visible behind the shop. The line must therefore go by the
        // shop as well, and not only by whether the title is on.
        Assert.True(In(defender, static () => Game.GameView.GetView<RoundTitleView>().IsVisible));
        In(defender, static () => Game.GameView.GetView<WeaponBuyView>().Hide());
        RunUntil(static () => !Line.IsVisible, defender);

        RunUntil(static () => Line.IsVisible, defender);
        Assert.True(In(defender, static () => Reads(LocalizedTerms.Defuse.Begins) && Reads(LocalizedTerms.Defuse.GoalOfDefenders)));
        RunUntil(static () => Game.CurrentStateId == GameStateId.RoundRunning, defender);
        Assert.False(In(defender, static () => Line.IsVisible));

        static bool Reads(string words) => Line.Owner.GetAllBelow<Text>().Any(text => text.Value == words);
    }

    [Fact]
    public void Nobody_plants_before_anybody_may_move()
    {
        RunToRound(1);
        Assert.Equal(1, Bombs());
        int planter = Enumerable.Range(0, Players).First(player => In(player, static () => BombManager.Instance.IsLocalBomber));
        In(planter, static () => BombManager.Instance.PlantBomb(BombManager.Instance.BombSites[0].Transform.Position, 0));
        // FindFault is needed here because RunUntil would fail the test at the fault that is
        // expected. The plant comes while the round is still starting, so the clients must report
        // and refuse it.
        Assert.Contains("planted the bomb", FindFault(seconds: 1));
        Assert.False(In(planter, static () => BombManager.Instance.IsPlanted));
    }

    /// <summary>It is a small box, and the round is about it.</summary>
    [Fact]
    public void Attackers_see_where_the_bomb_lies()
    {
        RunToRound(1);
        Assert.Equal(1, Bombs());
        int carrier = Enumerable.Range(0, Players).First(player => In(player, static () => BombManager.Instance.IsLocalBomber));
        int friend = Enumerable.Range(0, Players).First(player => player != carrier && In(player, static () => GameController.LocalTeam == Team.Tr));
        RunUntil(static () => Game.CurrentStateId == GameStateId.RoundRunning, carrier);
        Assert.False(In(friend, IsMarked));
        In(carrier, static () => Game.RequestDie());
        // The condition is asked before each step and moves the friend each time, so the bomb
        // stays 4 straight ahead whatever the player's direction. Until the dropped bomb exists on
        // this client it is simply false.
        RunUntil(
            static () =>
            {
                if (WeaponDropManager.Instance.Drops.FirstOrDefault(static drop => drop.WeaponId == WeaponId.Bomb) is not { } bomb)
                    return false;
                Game.LocalPlayer!.Transform.Position = bomb.Transform.Position - (4 * Game.LocalPlayer.Transform.Forward);
                return IsMarked();
            },
            friend);

        static bool IsMarked() => World.Current.FindComponent<BombMarkView>()!.Owner.FindBelow("Mark")!.Active;
    }

    /// <summary>They read "Guard A and B", and ran anywhere. Later, letters in the picture would only be in the way of a fight.</summary>
    [Fact]
    public void Players_see_where_the_bomb_sites_are_until_they_have_set_out_and_the_carrier_until_they_are_there()
    {
        match.Dispose();
        match = Begin(mode with { Settings = (DefuseSettings)mode.Settings with { RoundRunningTime = 20 } });
        RunToRound(1);
        Assert.Equal(1, Bombs());
        int carrier = Enumerable.Range(0, Players).First(player => In(player, static () => BombManager.Instance.IsLocalBomber)), defender = Find(Team.Ct);
        RunUntil(static () => Game.CurrentStateId == GameStateId.RoundRunning, defender);
        // These waits build on each other in one running round: the defender sees the letters,
        // then loses them, and only then is the carrier asked, who must still see them.
        RunUntil(SeesLetterFromAfar, defender);
        RunUntil(static () => !SeesLetterFromAfar(), defender);
        RunUntil(SeesLetterFromAfar, carrier);
        // Shows that the carrier's letters outlast the defender's, which went after 6 to 12
        // seconds of the round.
        Assert.InRange(In(carrier, GameRpcHelper.GetStateElapsedTime), 6, 12);
        RunUntil(static () => !SeesLetterFrom(BombManager.Instance.BombSites[0].Transform.Position), carrier);
        // The letters went because the carrier stood at the site, and not because the round was
        // over.
        Assert.Equal(GameStateId.RoundRunning, In(carrier, static () => Game.CurrentStateId));

        static bool SeesLetterFromAfar()
        {
            Transform player = Game.LocalPlayer!.Transform;
            // Puts the site 16 ahead and 5 to the left, so about 16.8 away: in the picture, but
            // off its middle.
            return SeesLetterFrom(BombManager.Instance.BombSites[0].Transform.Position - (16 * player.Forward) + (5 * player.Right));
        }

        // Moves the player as well as reading, so each call from RunUntil puts them back at the
        // place before looking.
        static bool SeesLetterFrom(Vector3 place)
        {
            Game.LocalPlayer!.Transform.Position = place;
            return World.Current.FindComponent<SiteMarksView>()!.Owner.GetAllBelow<Text>().Any(static distance => distance.Owner.ActiveInHierarchy);
        }
    }

    /// <summary>Their bodies are soon gone, and nothing but ground would be left to look at.</summary>
    [Fact]
    public void Who_has_nobody_left_to_watch_sees_the_town()
    {
        RunToRound(1);
        // Takes all attackers, as one left alive would still give the other somebody to watch.
        int[] attackers = [.. Enumerable.Range(0, Players).Where(player => In(player, static () => GameController.LocalTeam == Team.Tr))];
        foreach (int attacker in attackers)
        {
            RunUntil(static () => Game.CurrentStateId == GameStateId.RoundRunning, attacker);
            In(attacker, static () => Game.RequestDie());
        }

        Vector3 town = LevelFile.Read("square").CoverView.Eye;
        foreach (int attacker in attackers)
            RunUntil(() => Vector3.Distance(MainCamera.Instance.CachedTransform.Position, town) < 0.1f, attacker);
    }

    [Fact]
    public void Who_watches_others_reads_for_some_seconds_when_they_play_again()
    {
        match.Dispose();
        match = Begin(mode with { Settings = (DefuseSettings)mode.Settings with { RoundRunningTime = 20 } });
        RunToRound(1);
        int defender = Find(Team.Ct);
        RunUntil(static () => Game.CurrentStateId == GameStateId.RoundRunning, defender);
        In(defender, static () => Game.RequestDie());
        RunUntil(static () => Game.GameView.GetView<SpectatorView>().IsVisible && Game.GameView.GetView<GameStateView>().IsVisible, defender);
        // Match time, not real time: the line has to stay for 2 to 4 simulated seconds, while the
        // spectator view remains after it.
        double begun = match.Seconds;
        RunUntil(static () => !Game.GameView.GetView<GameStateView>().IsVisible, defender);
        Assert.InRange(match.Seconds - begun, 2, 4);
        Assert.True(In(defender, static () => Game.GameView.GetView<SpectatorView>().IsVisible));
    }

    /// <summary>A changed client could ask for it. The others must not let it, nor show its body.</summary>
    [Fact]
    public void Nobody_lives_twice_in_a_round()
    {
        RunToRound(1);
        int victim = Find(Team.Ct), shooter = Find(Team.Tr);
        // The number names the same player in each client's world, whereas the player object
        // belongs to the victim's world only.
        int number = In(victim, static () => GameController.LocalRoomPlayer.ActorNumber);
        RunUntil(static () => Game.CurrentStateId == GameStateId.RoundRunning, shooter);
        var head = new HitboxHit(default, Vector3.One, 0, 100, 90, BoneId.Head, false);
        // The hit is made in the shooter's world, on the victim's body as that client has it. The
        // victim's own client is then waited for until it has no body.
        In(shooter, () => PlayerManager.Instance.GetPlayer(number)!.HitController.Hit(
            new HitData { WeaponId = WeaponId.AWM, Direction = Vector3.UnitZ, Hits = [head, head] }, Game.LocalPlayer!.HitController));
        RunUntil(static () => !PlayerManager.HasOwnBody, victim);
        In(victim, static () => PlayerManager.Instance.InstantiateLocalPlayer(
            Team.Ct, default, Quaternion.Identity, health: 100, armor: 100, hasHelmet: true, untouchable: false, untouchableDuration: 0));
        Assert.Contains("wanted to live", FindFault(seconds: 0.5));
        // Each of the four clients must hold the victim for dead and have no body for them, the
        // victim's client included.
        Assert.All(Enumerable.Range(0, Players), player => Assert.Equal((true, true), In(player, () =>
            (RelayNetwork.Client.Room!.GetPlayer(number)!.IsDead(), PlayerManager.BodyOf(number) == null))));
    }

    [Fact]
    public void The_shop_sells_guns_in_its_zone_and_time_to_who_can_pay()
    {
        RunToRound(1);
        int player = Find(Team.Tr);
        // The M4 costs 2900, so 2100 are left. Each later case keeps the 5000 or 100 it began
        // with, which shows that a refused purchase takes nothing.
        Assert.Equal((5000 - 2900, true), Buy(5000, WeaponId.M4));
        Assert.Equal((5000, true), Buy(5000, WeaponId.M4));   // has it already
        Assert.Equal((100, false), Buy(100, WeaponId.AKR));
        // An attacker has money enough for the kit, but does not get it.
        Assert.Equal((5000, false), Buy(5000, WeaponId.DefuseKit));
        // Twenty up is outside the buying zone. The player is put back afterwards, so that the
        // last case can fail by time alone.
        In(player, static () => Game.LocalPlayer!.Transform.Position += new Vector3(0, 20, 0));
        Assert.Equal((5000, false), Buy(5000, WeaponId.AKR));
        In(player, static () => Game.LocalPlayer!.Transform.Position -= new Vector3(0, 20, 0));
        double start = match.Seconds;
        RunUntil(() => match.Seconds > start + ((DefuseSettings)mode.Settings).WeaponBuyTime, player);
        Assert.Equal((5000, false), Buy(5000, WeaponId.AKR));

        (int Money, bool HasIt) Buy(int money, WeaponId weapon) => In(player, () =>
        {
            GameController.LocalRoomPlayer.SetMoney(money);
            Game.Buy(Game.GetWeaponParameters(weapon));
            return (Money, Weaponry.HasWeapon(weapon));
        });
    }

    /// <summary>
    /// The fixed seed and calm plans give each test the same start. The fifth client enters at 12,
    /// after the others.
    /// </summary>
    static SimulatedMatch Begin(GameMode mode) =>
        new(mode, seed: 5, [.. Enumerable.Range(0, Players).Select(ClientPlan.Calm), ClientPlan.Calm(Players) with { Enters = 12 }]);

    static int RewardFor(WeaponId weapon) => Game.GetKillReward(Game.GetWeaponParameters(weapon));

    /// <summary>1 for a place in the middle of the picture.</summary>
    static float CosineTo(Vector3 place)
    {
        Transform eyes = MainCamera.Instance.CachedTransform;
        return Vector3.Dot(eyes.Forward, Vector3.Normalize(place - eyes.Position));
    }

    static GameMode ShortRounds() => SimulatedMode.Find(GameModeNames.Defuse).Mode.With(static (DefuseSettings rules) => rules with
    {
        WarmupTime = 3, StartingTime = 1, RoundStartingTime = 2, RoundRunningTime = 4, RoundEndingTime = 1, RoundsCount = 7, WeaponBuyTime = 3,
    });

    static int CountSkulls() =>
        Game.GameView.GetView<TeamGameStatsView>().Owner.GetAllBelow<Image>().Count(static image => image.Sprite == Icons.Skull);

    /// <summary>Until everybody who was there from the beginning has a new body.</summary>
    void RunToRound(int number)
    {
        // The round number and a spawn time after the round's start rule out a body left from the
        // round before. The latecomer is not waited for.
        for (int i = 0; i < Players; i++)
        {
            RunUntil(() => Game.CurrentStateId == GameStateId.RoundStarting && RelayNetwork.Client.Room!.GetRoundNumber() == number
                && GameController.LocalRoomPlayer.GetSpawnTime() > RelayNetwork.Client.Room!.GetRoundStartTime() && Game.LocalPlayer != null, i);
        }
    }

    /// <summary>
    /// Looks before it steps, so a condition that already holds costs no match time. It is asked
    /// only while the client's state machine runs, which lets conditions use the controller without
    /// a check for null. The limit is 60 seconds of match time, and a fault from any step fails the
    /// test at once.
    /// </summary>
    void RunUntil(Func<bool> condition, int player)
    {
        const double limit = 60;
        double start = match.Seconds;
        while (!In(player, () => GameController.Instance?.IsStateMachineRunning == true && condition()))
        {
            Assert.True(match.Seconds < start + limit, $"Player {player} is in state {In(player, static () => GameController.Instance?.CurrentStateId)}.");
            Assert.Null(match.Step());
            for (int i = 0; i <= Players; i++)
                In(i, static () => PlayerControls.Instance?.SetSourceType(InputSourceType.Keyboard));
        }
    }

    /// <summary>Plays on after it, so that everybody has heard of what was wrong.</summary>
    string FindFault(double seconds)
    {
        string? fault = null;
        for (double end = match.Seconds + seconds; match.Seconds < end;)
        {
            string? next = match.Step();
            fault ??= next;
        }

        return fault ?? "nothing";
    }

    /// <summary>
    /// Gives the lowest index on that side among the first four, and throws if there is none.
    /// </summary>
    int Find(Team side) => Enumerable.Range(0, Players).First(player => In(player, static () => GameController.LocalTeam) == side);

    /// <summary>Without the bomb, which falls to anybody.</summary>
    string WeaponsOf(int player) => In(player, static () => string.Join(' ', Weaponry.Weapons.Where(static weapon => weapon.Id != WeaponId.Bomb).Select(static weapon => weapon.Id)));

    int Bombs()
    {
        // Clients hear of the carrier at different times, so each is waited for before the weapons
        // are counted. This can move the match on.
        for (int i = 0; i < Players; i++)
            RunUntil(static () => BombManager.Instance.HasBomber, i);
        return Enumerable.Range(0, Players).Count(player => In(player, static () => Weaponry.HasWeapon(WeaponId.Bomb)));
    }

    /// <summary>
    /// Wraps the action as a function with an unused result, so that entering and leaving a world
    /// is written only once.
    /// </summary>
    void In(int player, Action action) => In(player, () =>
    {
        action();
        return true;
    });

    /// <summary>
    /// The scope ends on return and also when the read throws, so a failing check does not leave
    /// the wrong client's world current.
    /// </summary>
    T In<T>(int player, Func<T> read)
    {
        using World.Scope scope = match.WorldOf(player).Enter();
        return read();
    }
}
