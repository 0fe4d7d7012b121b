/*
 * Runs Matchmaker for one to three clients of a RelayWorlds and looks at the rooms they end up in.
 * In starts work inside the world of one client and hands back its result, often a task that isn't
 * finished. Such a task goes on while Run, RunUntil or Await let time pass, so the order of these
 * calls decides what a search has seen when a line is cut, a token cancelled or another player
 * comes. Most tests search with the quick options, which don't wait for a second player.
 */
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Tests.WebSocket;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match.Matchmaking;

public sealed class MatchmakerTests
{
    const string Region = "eu";

    /// <summary>
    /// A tenth of a second each way makes the 200 ms, and 0.05 is one message in twenty.
    /// </summary>
    static readonly LineQuality bad = new(0.1, 0.1, 0.05);

    static readonly SearchGameOptions quick = Searches.QuickDeathmatch;

    /// <summary>Also over lines that take 200 ms for the way and back and lose every twentieth message.</summary>
    [Fact]
    public void Two_who_press_start_together_meet()
    {
        for (int seed = 1; seed <= 100; seed++)
        {
            // Odd seeds have good lines and even ones bad, so both kinds get fifty runs.
            using var worlds = new RelayWorlds(2, seed, seed % 2 == 0 ? bad : null);
            // Both searches are started before time passes, so neither can find a room that the
            // other has already finished opening.
            Task[] searches = [.. Enumerable.Range(0, 2).Select(i => worlds.In(i, () => Search(quick)))];
            worlds.RunUntil(() => searches.All(static search => search.IsCompleted), seconds: 10);
            string[] rooms = [.. Enumerable.Range(0, 2).Select(i => worlds.Client(i).Room!.Name)];
            Assert.True(rooms[0] == rooms[1], $"Seed {seed}: {rooms[0]} and {rooms[1]}");
            // The search ends with the message queue stopped; whoever goes on into the match has
            // to know that.
            Assert.False(worlds.Client(0).IsMessageQueueRunning);
        }
    }

    [Fact]
    public void Who_waits_for_a_second_player_looks_again_and_leaves_nothing_behind()
    {
        using var worlds = new RelayWorlds(2);
        // The quick options skip the wait, so it has to be switched on again here.
        SearchGameOptions patient = quick with { SkipPlayerWait = false };
        Task first = worlds.In(0, () => Search(patient));
        worlds.Run(20);
        Assert.False(first.IsCompleted);
        // Looking again must not pile up rooms. None at all is allowed too, as the moment may fall
        // between two of them.
        Assert.InRange(worlds.Relay.Rules.Rooms, 0, 1);
        Task second = worlds.In(1, () => Search(patient));
        worlds.RunUntil(() => first.IsCompleted && second.IsCompleted, seconds: 12);
        Assert.Equal(worlds.Client(0).Room!.Name, worlds.Client(1).Room!.Name);
    }

    [Fact]
    public void Without_a_relay_cancelling_answers_within_a_second_and_later_searches_work()
    {
        using var worlds = new RelayWorlds(1);
        using var cancellation = new CancellationTokenSource();

        // Both while it connects, and while it waits in a room whose relay is gone.
        foreach (double before in new[] { 0.0, 1.5 })
        {
            // A cancelled source stays cancelled, so each round needs its own.
            using var given = new CancellationTokenSource();
            Task search = worlds.In(0, () => Search(quick with { SkipPlayerWait = false }, given.Token));
            worlds.Run(before);
            worlds.Line(0).Cut();
            // The line has been dead for a second when the search is cancelled, so the answer
            // can't come from the relay.
            worlds.Run(1);
            given.Cancel();
            worlds.RunUntil(() => search.IsCompleted, seconds: 1);
            Assert.True(search.IsCanceled);
            // The next round and the search after the loop need the line again.
            worlds.Line(0).Mend();
        }

        // Shows that the cancelled searches have left nothing running, since a search is refused
        // while another goes on.
        worlds.Await(0, () => Search(quick), seconds: 5);
    }

    [Fact]
    public void The_real_reason_is_told_when_there_is_no_relay()
    {
        using var worlds = new RelayWorlds(1);
        worlds.Line(0).Cut();
        var failure = Assert.Throws<DisconnectedException>(() => worlds.Await(0, () => Search(quick), seconds: 60));
        Assert.Equal(DisconnectCause.ExceptionOnConnect, failure.Cause);
        // A failed search must not count as running, or the player could never try again.
        Assert.False(worlds.In(0, () => Matchmaker.IsRunning));
    }

    /// <summary>The services are asked whether the player may stay in the room that was found.</summary>
    /// <param name="isLineLost">The relay's line breaks meanwhile: the search reported a room that nobody was in.</param>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, true)]
    public void A_found_room_counts_only_with_both_lines(bool isLineLost, bool isAnswered)
    {
        using var worlds = new RelayWorlds(2);
        // The other player opens a room first, so that there is one to be found.
        worlds.Await(1, () => Search(quick));
        var services = new ScriptedServices();
        worlds.In(0, () =>
        {
            FoxieVorn.Install(services.Open, new ServicesLogIn("test", 1)).Connect();
            return true;
        });
        worlds.Run(0.2);
        services.LetIn();
        worlds.Run(0.2);
        Task search = worlds.In(0, () => Search(quick));
        // The first message to the services shows that the search has come to its question, and
        // the line is cut just then.
        worlds.RunUntil(() => services.Messages.Count > 0, seconds: 5);
        if (isLineLost)
        {
            worlds.Line(0).Cut();
            // The client takes a while to notice the cut. Mending the line earlier could leave it
            // in the room, and nothing would be tested.
            worlds.RunUntil(() => !worlds.Client(0).InRoom, seconds: 12);
            worlds.Line(0).Mend();
        }

        // Time runs on in quarters of a second until the search ends. The count of answered
        // messages lives through the rounds, so a request gets one answer, and a question asked
        // again after the lost line gets its own.
        for (int asked = 0; !search.IsCompleted; worlds.Run(0.25))
        {
            for (; isAnswered && asked < services.Messages.Count; asked++)
                services.Push(new FoxieMessage { [FoxieMessage.RequestIdKey] = services.Messages[asked].RequestId, ["leave"] = 0 });
        }

        // With answers the search must end inside a room, even after the line was lost. Without
        // them it must fail, and the text for the player must name the services. The task wraps
        // its failure, so the inner one is read.
        if (isAnswered)
            Assert.Equal((TaskStatus.RanToCompletion, true), (search.Status, worlds.Client(0).InRoom));
        else
            Assert.Contains("online services", worlds.In(0, () => ServiceErrorPresenter.TextOf(search.Exception!.InnerException!)), StringComparison.Ordinal);
    }

    [Fact]
    public void A_private_room_admits_its_creator_and_those_whom_it_expects()
    {
        using var worlds = new RelayWorlds(3);
        // Client 1 comes in as the expected user1, while client 2 is on no list and is refused
        // under the same name.
        var options = new CreateGameOptions(quick.GameMode)
        {
            Levels = quick.Levels, GameType = RoomAccess.Private, ExpectedPlayers = ["user1"], RoomName = "mine",
        };
        worlds.Await(0, () => Matchmaker.Create(Region, options, null, default));
        var request = new JoinRoomRequest(Matchmaker.RoomNameFor("mine", quick.GameMode));
        worlds.Await(1, () => Matchmaker.JoinByName(Region, request, null, default));
        Assert.Throws<MatchmakingFailedException>(() => worlds.Await(2, () => Matchmaker.JoinByName(Region, request, null, default)));

        // Nor does anybody find it by chance.
        worlds.Await(2, () => Search(quick));
        string own = worlds.Client(2).Room!.Name;
        Assert.NotEqual(request.RoomName, own);
        Assert.Equal(4, Guid.ParseExact(own[Matchmaker.RoomNameFor("", quick.GameMode).Length..], "D").Version);   // made by chance, so nobody else has it

        // The first room still stands, so a second one of the same name must be refused with the
        // relay's own code and not be joined.
        var taken = Assert.Throws<CreateRoomFailedException>(() => worlds.Await(2, () => Matchmaker.Create(Region, options, null, default)));
        Assert.Equal((short)RoomErrorCode.GameIdAlreadyExists, taken.ErrorCode);
    }

    [Fact]
    public void A_second_search_fails_and_leaves_the_first_alone()
    {
        using var worlds = new RelayWorlds(1);
        int reports = 0;
        // Adds up the reported numbers of players online, so the sum is above zero once a report
        // has counted somebody.
        Task first = worlds.In(0, () => Matchmaker.Search(Region, quick, (_, online, _) => reports += online, default));
        // The refusal must not touch the running search, which is why the first one is followed to
        // its end afterwards.
        Assert.Throws<InvalidOperationException>(() => worlds.Await(0, () => Search(quick)));
        worlds.RunUntil(() => first.IsCompleted, seconds: 5);
        Assert.True(first.IsCompletedSuccessfully);
        Assert.True(reports > 0);
    }

    /// <summary>A match that is nearly over takes nobody in.</summary>
    [Theory]
    [InlineData(GameStateId.Running, true)]
    [InlineData(GameStateId.Winners, false)]
    public void A_running_match_is_joined_until_it_is_decided(byte state, bool isJoined)
    {
        using var worlds = new RelayWorlds(2);
        worlds.Await(0, () => Search(quick));
        // The state is set by hand in the room's properties, which spares the test from playing a
        // match to its end.
        worlds.In(0, () => RelayNetwork.Client.Room!.SetCustomProperties(new PropertyTable { [RoomProperties.StateIdKey] = state }));
        // The new state needs time to reach the relay before the other player looks for a room.
        worlds.Run(0.5);
        worlds.Await(1, () => Search(quick));
        Assert.Equal(isJoined, worlds.Client(0).Room!.Name == worlds.Client(1).Room!.Name);
    }

    /// <param name="levels">By their names, with a comma between them. None: any.</param>
    [Theory]
    [InlineData(GameModeNames.Deathmatch, "square", true)]
    [InlineData(GameModeNames.Deathmatch, "village,square", true)]
    [InlineData(GameModeNames.Deathmatch, "", true)]
    [InlineData(GameModeNames.Deathmatch, "village", false)]
    [InlineData(GameModeNames.Defuse, "square", false)]
    public void A_room_is_joined_only_by_those_who_want_its_mode_and_its_level(string mode, string levels, bool isJoined)
    {
        using var worlds = new RelayWorlds(2);
        worlds.Await(0, static () => Search(quick));
        // Modes and levels are loaded inside the world of the client who uses them.
        // "village,square" becomes a list of two levels, and one that fits the open room is
        // enough.
        SearchGameOptions wish = worlds.In(1, () => new SearchGameOptions(GameModeResources.Load(mode))
        {
            Levels = [.. levels.Split(',', StringSplitOptions.RemoveEmptyEntries).Select(LevelCatalog.Get)],
            SkipPlayerWait = true,
        });
        worlds.Await(1, () => Search(wish));
        RelayRoom found = worlds.Client(1).Room!;
        Assert.Equal(isJoined, found.Name == worlds.Client(0).Room!.Name);
        // Who finds nothing fitting gets a new room of the wanted mode and level. The refused
        // cases name a single level, so the whole text can be compared with the room's property.
        if (!isJoined)
            Assert.Equal((mode, levels), (found.GetGameMode(), found.CustomProperties[RoomProperties.LevelKey]));
    }

    static Task<MatchmakingResult> Search(SearchGameOptions options, CancellationToken cancellation = default) =>
        Matchmaker.Search(Region, options, null, cancellation);
}
