/*
 * Plays a lobby of up to three players from gathering through matchmaking into a match and back,
 * including joins at the same moment, cancelled searches, crashes, kicks and refused chat lines.
 * LobbyParty supplies the worlds, the services and the relay. A test acts in one player's world,
 * then waits until a condition holds there or everywhere, since news reaches the other worlds only
 * while they run. Where something must not happen, the test runs on for some seconds before it
 * looks. Player 0 makes the lobby in Gather, and so leads it unless a test has them leave.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Websocket;
using Xunit;
using LobbyType = Quorvane.Vorn.Lobby.LobbyType;

namespace Quorvane.Zandrove.Tests.Menu;

public sealed class LobbyTests : IDisposable
{
    readonly LobbyParty party = new(3);

    public void Dispose() => party.Dispose();

    [Theory]
    [InlineData(LobbyType.Public, GameModeNames.Deathmatch, null)]
    [InlineData(LobbyType.Private, GameModeNames.Deathmatch, "square")]
    public void A_lobby_plays_together_and_is_back_at_rest(LobbyType type, string mode, string? level)
    {
        party.Gather(guests: 2);
        party.Set(LobbyKeys.Type, (int)type);
        party.Set(LobbyKeys.GameMode, mode);
        // Without a level the lobby keeps the levels it has, and the check of the room's level
        // below is left out as well.
        if (level != null)
            party.Set(LobbyKeys.Levels, new[] { level });

        party.Do(0, static () => FoxieVorn.Instance!.SayToLobby("good luck"));
        // The line must reach the chat text of each player, the sender's included, before the
        // search starts. The same text is looked for again after the match.
        party.Wait(() => party.Everywhere(static () => Talk().Contains("good luck", StringComparison.Ordinal)));
        party.Start();
        party.Wait(() => party.Everywhere(LobbyParty.IsPlaying));
        string[] rooms = [.. Enumerable.Range(0, party.Count).Select(i => party.Worlds.Client(i).Room!.Name)];
        // Three players in one match give three equal names, so one distinct name is left. Two
        // matches would give two.
        Assert.Single(rooms.Distinct());
        if (level != null)
            Assert.Equal(level, party.Worlds.In(0, static () => RelayNetwork.Client.Room!.CustomProperties[RoomProperties.LevelKey]));

        party.LeaveMatch();
        party.Wait(() => party.Everywhere(LobbyParty.RestsInLobby));
        // A search that was left over could start late, so being at rest once is not enough.
        party.Run(30);
        Assert.True(party.Everywhere(LobbyParty.RestsInLobby));
        // This compares the order too: player 0 made the lobby, and Gather brings in 1 and then 2,
        // each only after the one before has accepted.
        Assert.Equal(party.Ids, party.LobbyOf(0)!.Members.Select(static member => member.Id));
        Assert.True(party.Everywhere(static () => Talk().Contains("good luck", StringComparison.Ordinal)));

        static string Talk() => LobbyController.Instance!.Owner.FindBelow("Chat")!.FindBelow("Text")!.Get<Text>()!.Value;
    }

    /// <summary>Whoever comes too late has the other in their own lobby.</summary>
    [Fact]
    public void Two_who_join_each_other_at_the_same_moment_meet_without_a_question_or_an_error()
    {
        party.Do(0, LobbyActions.CreateLobby);
        party.Do(1, LobbyActions.CreateLobby);
        // The ids are crossed on purpose: entry 0 is the lobby of player 1 and entry 1 that of
        // player 0, so that the index below is the player who goes to the other.
        string[] lobbies = [party.LobbyOf(1)!.Id, party.LobbyOf(0)!.Id];
        // The array is filled before anything is awaited, so both have set out before the worlds
        // run on. Awaiting them one by one would let the first arrive before the second leaves.
        Task[] ways = [.. lobbies.Select((id, i) => party.Worlds.In(i, () => LobbyActions.AcceptInvite(id)))];
        party.Wait(() => Array.TrueForAll(ways, static way => way.IsCompleted));
        Assert.Equal(party.LobbyOf(0)!.Id, party.LobbyOf(1)!.Id);
        Assert.True(party.Everywhere(static () => !World.Current.FindComponents<Text>().Exists(static text => text.Value == LocalizedTerms.Refusals.LobbyGone)));
    }

    [Fact]
    public void Who_stays_behind_sees_the_lobby_and_not_a_search_without_end()
    {
        party.Gather(guests: 2);
        party.Start();
        // The condition also acts: player 1 calls the search off at each check until player 0
        // plays. A single cancel could come before the leader's search has reached player 1, and
        // would then stop nothing.
        party.Wait(() =>
        {
            party.Worlds.In(1, static () =>
            {
                LobbyController.Instance!.CancelSearch();
                return true;
            });
            return party.Worlds.In(0, LobbyParty.IsPlaying);
        });
        party.Run(1);
        Assert.True(party.Worlds.In(1, LobbyParty.StandsInMenu));
        // The search panel must be gone and the lobby's options back in its place.
        Assert.Equal((false, true), party.Worlds.In(1, static () => (Shows("Search"), Shows("Options"))));

        // And can still follow.
        JoinOthers(1);
        party.Wait(() => party.Worlds.In(1, LobbyParty.IsPlaying));
        Assert.Equal(party.Worlds.Client(0).Room!.Name, party.Worlds.Client(1).Room!.Name);

        static bool Shows(string part) => LobbyController.Instance!.Owner.FindBelow("Panels")!.FindBelow("Options")!.FindBelow(part)!.Active;
    }

    [Fact]
    public void A_search_of_ones_own_ends_with_a_lobby()
    {
        // The search begins and the lobby is asked for in the same call, so the search is under
        // way when the lobby comes. Do waits for the lobby alone.
        party.Do(0, static () =>
        {
            PlayController.Search(GameModeNames.Deathmatch);
            return LobbyActions.CreateLobby();
        });
        // RestsInLobby needs a matchmaker that stands still and a lobby that can be joined, so a
        // search that outlives these seconds fails the test.
        party.Run(5);
        Assert.True(party.Worlds.In(0, LobbyParty.RestsInLobby));
    }

    [Fact]
    public void Who_comes_back_before_the_others_is_not_led_into_their_match_again()
    {
        party.Gather(guests: 1);
        party.Start();
        party.Wait(() => party.Worlds.In(0, LobbyParty.IsPlaying) && party.Worlds.In(1, LobbyParty.IsPlaying));
        party.Do(1, static () => GameManager.Instance.LeaveAsync(finished: true, null));
        party.Wait(() => party.Worlds.In(1, LobbyParty.StandsInMenu));
        // Player 0 is still playing all this time, which is what could draw player 1 back in.
        party.Run(5);
        Assert.True(party.Worlds.In(1, LobbyParty.StandsInMenu) && party.Worlds.In(0, LobbyParty.IsPlaying));
    }

    [Fact]
    public void Who_leads_a_lobby_and_loses_its_match_can_go_back_to_the_others()
    {
        party.Gather(guests: 2);
        party.Start();
        party.Wait(() => party.Everywhere(LobbyParty.IsPlaying));
        // Here the match is lost rather than finished, and the other two stay in it, so there is
        // something to go back to.
        party.Do(0, static () => GameManager.Instance.LeaveAsync(finished: false, null, isLost: true));
        party.Wait(() => party.Worlds.In(0, LobbyParty.RestsInLobby));
        JoinOthers(0);
        party.Wait(() => party.Worlds.In(0, LobbyParty.IsPlaying));
        Assert.Equal(party.Worlds.Client(1).Room!.Name, party.Worlds.Client(0).Room!.Name);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Whose_game_crashes_is_led_back_to_the_others(int crashed)
    {
        // Player 0 leaves below, and player 1 starts the search. The two cases are thus a crash of
        // the one who leads and of the one who follows; LobbyParty can't restart player 0.
        const int leader = 1;
        party.Gather(guests: 2);
        party.Do(0, static () => FoxieVorn.Instance!.LeaveLobby());
        // Player 1 has to hear that player 0 is gone before the search starts, because that
        // message would call it off.
        party.HearAll(leader);
        party.Start(leader);
        party.Wait(() => party.Worlds.In(1, LobbyParty.IsPlaying) && party.Worlds.In(2, LobbyParty.IsPlaying));
        party.Worlds.In(crashed, static () =>
        {
            RelayNetwork.Client.LocalPlayer.BeginToCount();
            RelayNetwork.Client.LocalPlayer.AddKill();
            return true;
        });
        // Gives the kill time to reach the other player before the crashed game is gone.
        party.Run(0.5);
        party.Restart(crashed);
        // Read from world 0, which is not restarted. Restart returns only once the player is known
        // to the services again, so the ten seconds cover the way from the menu into the match.
        double start = party.Worlds[0].Clock.Time;
        party.Wait(() => party.Worlds.In(crashed, LobbyParty.IsPlaying));
        Assert.InRange(party.Worlds[0].Clock.Time - start, 0, 10);   // nobody waits until the relay has given up their place
        Assert.Equal(party.Worlds.Client(1).Room!.Name, party.Worlds.Client(2).Room!.Name);
        // Both players look the crashed one up in their own view of the room, and each must find
        // one kill. Single also fails if the player stands in the room twice, once with the old
        // place and once with a new one.
        Assert.Equal([1, 1], ((int[])[1, 2]).Select(i => party.Worlds.Client(i).Room!.Players.Single(player => player.UserId == party.Ids[crashed]).GetKills()));
    }

    /// <summary>Their place is kept for some time, but a server that started anew knows of no lobby.</summary>
    [Fact]
    public void Who_is_in_no_lobby_any_more_after_a_lost_line_reads_it()
    {
        party.Gather(guests: 2);
        // The kick is not awaited: LoseAnswer holds the services back while it acts, so a wait for
        // the answer here would never see it. Player 1's line then breaks before they can hear of
        // the kick.
        party.LoseAnswer(1, () => party.Worlds.In(0, () =>
        {
            FoxieVorn.Instance!.KickFromLobby(party.Ids[1]).Forget();
            return true;
        }));
        party.Wait(() => party.Worlds.In(1, static () => World.Current.FindComponents<Text>().Exists(static text => text.Value == LocalizedTerms.Lobby.Lost)));
    }

    [Fact]
    public void Who_loses_match_and_lobby_reads_it_and_is_not_sent_on_alone()
    {
        party.Gather(guests: 1);
        party.Start();
        party.Wait(() => party.Worlds.In(1, LobbyParty.IsPlaying));
        party.Do(0, () => FoxieVorn.Instance!.KickFromLobby(party.Ids[1]));
        // Player 1 must know that the lobby is gone before the match is lost, or they would still
        // have a lobby to return to.
        party.Wait(() => party.LobbyOf(1) == null);
        party.Do(1, static () => GameManager.Instance.LeaveAsync(finished: false, null, isLost: true));
        party.Wait(() => party.Worlds.In(1, static () => World.Current.FindComponents<Text>().Exists(static text => text.Value == LocalizedTerms.Lobby.Lost)));
        party.Run(5);
        Assert.True(party.Worlds.In(1, static () => LobbyParty.StandsInMenu() && !MainController.Instance!.Matchmaking.IsBusy));
    }

    /// <summary>Whoever leads it may have a newer game, or one that was changed.</summary>
    [Fact]
    public void A_lobby_with_unknown_options_can_be_looked_at_and_left()
    {
        party.Gather(guests: 1);
        party.Set(LobbyKeys.GameMode, "hide and seek");
        party.Set(LobbyKeys.Levels, new[] { "moon" });
        party.Set(LobbyKeys.Type, (int)LobbyType.Invisible);
        // The type is set last and each Set waits for its answer, so the unknown mode and level
        // are already in the lobby when player 1 sees this one.
        party.Wait(() => party.LobbyOf(1) is { Type: LobbyType.Invisible });
        party.Do(1, static () =>
        {
            // Opening the view makes it show the unknown options; an exception here or in leaving
            // would fail the test.
            LobbyController.Instance!.Open();
            return FoxieVorn.Instance!.LeaveLobby();
        });
        Assert.Null(party.LobbyOf(1));
    }

    [Fact]
    public void A_refused_line_stands_in_the_field_again()
    {
        party.Gather(guests: 1);
        // The services' clock stands still, so for them no time passes between the lines, although
        // each press runs the worlds for 0.2 seconds, 8 seconds for all forty.
        party.StopClock();
        for (int i = 0; i < 40; i++)
        {
            string text = $"too much {i}";
            party.Worlds.In(0, () =>
            {
                Field().Value = text;
                Field().Focus();
                return true;
            });
            party.Press(0, Key.Enter);
        }

        // Only the beginning is compared, since it doesn't matter which of the forty lines comes
        // back.
        party.Wait(() => party.Worlds.In(0, static () => Field().Value.StartsWith("too much", StringComparison.Ordinal)));

        static TextField Field() => LobbyController.Instance!.Owner.FindBelow("Chat")!.FindBelow("Field")!.Get<TextField>()!;
    }

    /// <summary>
    /// Presses the lobby's own button rather than calling an action, so its wiring is tested too.
    /// It returns at once; the caller waits for the match.
    /// </summary>
    void JoinOthers(int player) => party.Worlds.In(player, static () =>
    {
        LobbyController.Instance!.Owner.FindBelow("Join")!.Require<Button>().Press();
        return true;
    });
}
