/*
 * Drives the game's connection to its services from both ends: FoxieVorn is under test, and
 * ScriptedServices plays the server. The constructor installs and connects it, so a log-in already
 * waits for LetIn when a test begins. World time moves as a test steps it, mostly through Run and
 * Finish, so the seconds here are simulated. After a break, a test must run the world until a new
 * line has logged in before it calls LetIn again, since the server speaks over its newest line
 * only.
 */
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.Tests.WebSocket;

public sealed class FoxieVornTests : IDisposable
{
    readonly TestWorld game = new();
    readonly ScriptedServices server = new();
    readonly FoxieVorn services;

    public FoxieVornTests()
    {
        services = FoxieVorn.Install(server.Open, new ServicesLogIn("test", 1));
        services.Connect();
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void What_is_queued_waits_for_a_log_in_and_nothing_is_sent_twice()
    {
        services.Send(new FoxieMessage(FoxieTypes.RoomNotice) { ["room"] = "eu%one" });
        services.Send(new FoxieMessage("early"));
        Run(1);
        Assert.False(services.IsConnected);
        Assert.Empty(server.Messages);

        server.LetIn();
        Run(1);
        Assert.True(services.IsConnected);
        Assert.Equal([FoxieTypes.RoomNotice, "early"], server.Types);

        // It may have arrived or not: whoever asked hears nothing, and it isn't repeated.
        server.BreaksUnderNextMessage = true;
        Task<FoxieMessage?> answer = services.Request(new FoxieMessage("buy"));
        Run(0.5f);
        Assert.Null(Finish(answer));
        services.Send(new FoxieMessage("late"));
        Run(2);
        // The second log-in is still unanswered here, so "late" stays in the queue until LetIn.
        Assert.Equal(2, server.LogIns);
        server.LetIn();
        Run(1);

        // The server has forgotten with the old line where the player is.
        Assert.Equal([FoxieTypes.RoomNotice, "early", "buy", FoxieTypes.RoomNotice, "late"], server.Types);
    }

    /// <summary>The services count it for the match that the player is in. Who came back late had played for nothing.</summary>
    [Fact]
    public void What_a_match_brought_counts_there_however_late_it_arrives()
    {
        server.LetIn();
        Enter("one");
        Run(1);
        server.BreaksUnderNextMessage = true;
        Task<FoxieMessage?> first = services.Report(new FoxieMessage("statistics"));
        // The server has "statistics", but the line broke before an answer, so the report stays
        // open and is repeated later.
        Run(0.4f);
        server.IsGone = true;
        Task<FoxieMessage?> second = services.Report(new FoxieMessage("experience"));
        Enter("between");
        Enter("two");
        services.Send(new FoxieMessage("chat"));
        Enter("");
        Run(4);
        Assert.Equal(["one", "statistics"], Told());

        server.Messages.Clear();
        server.IsGone = false;
        Run(5);
        server.LetIn();
        Run(1);
        // "statistics" is repeated behind its own room "one", where "experience" was reported too.
        // "between" is left out because nothing was said in it, "two" comes ahead of "chat", and
        // the empty room is last, as the place where the player is now.
        Assert.Equal(["one", "statistics", "experience", "two", "chat", ""], Told());
        // Each message with a request id is answered with its own type, so the check below shows
        // that neither report got the other's answer.
        foreach (FoxieMessage message in server.Messages.Where(static message => message.RequestId != null).ToArray())
            server.Push(new FoxieMessage("answer") { [FoxieMessage.RequestIdKey] = message.RequestId, ["of"] = message.Type });
        Assert.Equal(("statistics", "experience"), (Finish(first)!.FindText("of"), Finish(second)!.FindText("of")));

        server.Hang();
        Run(2);
        server.LetIn();
        server.Messages.Clear();
        Run(1);
        // Reports that were answered are not repeated on a new line.
        Assert.Empty(server.Messages);

        void Enter(string room) => services.Send(new FoxieMessage(FoxieTypes.RoomNotice) { ["room"] = room });

        string?[] Told() => [.. server.Messages.Select(static message => message.Type == FoxieTypes.RoomNotice ? message.FindText("room") : message.Type)];
    }

    [Fact]
    public void What_a_match_brought_outlasts_all_that_was_said_without_a_line()
    {
        services.Report(new FoxieMessage("statistics")).Forget();
        for (int i = 0; i < 600; i++)
            services.Send(new FoxieMessage($"chat {i}"));
        server.LetIn();
        Run(2);
        // 601 messages wait. The oldest chats, 0 to 100, have been dropped, while the still older
        // report keeps its place at the front; with chats 101 to 599 it makes 500.
        Assert.Equal(["statistics", "chat 101", "chat 599"], [.. server.Types.Take(2), server.Types.Last()]);
    }

    [Fact]
    public void Answers_find_who_asked_and_who_gets_none_knows_why()
    {
        server.LetIn();
        Task<FoxieMessage> first = services.Ask(new FoxieMessage("a")), second = services.Ask(new FoxieMessage("b")),
            refused = services.Ask(new FoxieMessage("c")), silent = services.Ask(new FoxieMessage("d"));
        Run(1);
        string[] ids = [.. server.Messages.Select(message => message.RequestId!)];

        // The batch comes under the id of "b". Its entry "0" has no id and so takes that one,
        // while entry "1" names the id of "a": the askers get 2 and 1. Entry "x" has neither id
        // nor result and must change nothing.
        server.Push(new FoxieMessage(FoxieTypes.Batch)
        {
            [FoxieMessage.RequestIdKey] = ids[1],
            ["0"] = new FoxieMessage("b") { ["result"] = 2 },
            ["1"] = new FoxieMessage("a") { [FoxieMessage.RequestIdKey] = ids[0], ["result"] = 1 },
            ["x"] = new FoxieMessage("a"),
        });
        server.Push(new FoxieMessage("c") { [FoxieMessage.RequestIdKey] = ids[2], [FoxieMessage.ErrorKey] = (int)Refusal.Unknown });
        server.Push(new FoxieMessage("never asked") { [FoxieMessage.RequestIdKey] = "123" });

        Assert.Equal((1, 2), (Finish(first).FindNumber("result"), Finish(second).FindNumber("result")));
        Assert.Equal((int)Refusal.Unknown, Assert.Throws<FoxieException>(() => Finish(refused)).Reason);
        // After this, 14.3 seconds have passed since the question: 1, three times 0.1 in Finish,
        // and 13. The patience must end within the next 2.
        Run(13);
        Assert.False(silent.IsCompleted);
        Run(2);
        FoxieException silence = Assert.Throws<FoxieException>(() => Finish(silent));
        Assert.Null(silence.Reason);
        Assert.Equal(LocalizedTerms.Refusals.NoAnswer, ServiceErrorPresenter.TextOf(silence));
    }

    [Fact]
    public void Every_refusal_has_a_sentence_of_its_own_in_each_language()
    {
        foreach (string language in Localization.Languages)
        {
            Localization.Language = language;
            string[] sentences = [.. Enum.GetValues<Refusal>().Select(refusal => ServiceErrorPresenter.TextOf(new FoxieException("", (int)refusal)))];
            // A space is the mark of a real sentence here, and the general error text doesn't
            // count as one. The next check finds refusals that share a text.
            Assert.DoesNotContain(sentences, sentence => !sentence.Contains(' ', StringComparison.Ordinal) || sentence == LocalizedTerms.Errors.SomethingWentWrong);
            Assert.Equal(sentences.Length, sentences.Distinct().Count());
        }
    }

    [Fact]
    public void A_frame_in_pieces_counts_once_and_damage_harms_nothing()
    {
        server.LetIn();
        Run(0.1f);
        int changes = 0;
        // Added only after the log-in was taken in, since LetIn sends a profile too, which would
        // be counted.
        services.ProfileChanged.Add(() => changes++);
        string frame = server.Frame(new FoxieMessage(FoxieTypes.Profile) { [ProfileKeys.Unread] = 3 });

        server.PushText(frame[..20]);
        Run(0.1f);
        Assert.Equal(0, changes);
        server.PushText(frame[20..]);
        // A frame that breaks off after ten characters is followed by a whole one: the reader must
        // drop the stump and take what starts anew. That is the second change; the first came from
        // the two halves above.
        server.PushText(frame[..10]);
        server.PushText(frame);
        server.PushText("<damaged>");
        server.Push(new FoxieMessage("Nobody_there"));
        server.Push(new FoxieMessage(FoxieTypes.FriendUpdate) { ["player"] = "1;2" });
        Run(0.1f);

        Assert.Equal((2, 3), (changes, services.GetUnreadMessageCount()));
        Assert.True(services.IsConnected);
        Assert.Equal(1, game.Log.TakeErrors(FoxieTypes.FriendUpdate));
    }

    /// <summary>
    /// The server answers the log-in with a bare number instead of a profile. Codes 0 to 3 each
    /// bring a dialog with a text of their own; 4 and -1 bring none, yet after them too no further
    /// log-in is tried.
    /// </summary>
    [Theory]
    [InlineData(0, "Account/Banned", true)]
    [InlineData(1, "Account/SignInFailed", false)]
    [InlineData(2, "Errors/UpdateNeeded", false)]
    [InlineData(3, "Account/SignedInElsewhere", false)]
    [InlineData(4, null, false)]
    [InlineData(-1, null, false)]
    public void Who_is_refused_is_told_and_stays_away(int code, string? told, bool endsGame)
    {
        server.PushText($"{code}");
        Run(30);

        Assert.Equal(1, server.LogIns);
        Dialog? dialog = game.World.FindComponent<Dialog>();
        Assert.Equal(told != null, dialog != null);
        if (dialog == null)
            return;
        Assert.Contains(dialog.Owner.GetAllBelow<Text>(), text => text.Value == LocalizedTerms.Get(told!));
        ((IBackHandler)dialog).OnBack();
        Run(1);
        // Closing the dialog ends the game only for code 0, and starts a new log-in for none.
        Assert.Equal((1, endsGame), (server.LogIns, game.World.HasEnded));
    }

    [Fact]
    public void A_lost_server_is_found_again_and_after_a_while_the_player_is_told()
    {
        server.LetIn();
        Run(1);
        // IsGone comes before Hang, so that the broken line can't be replaced at once.
        server.IsGone = true;
        server.Hang();
        Run(15);
        Assert.Null(game.World.FindComponent<Dialog>());
        server.IsGone = false;
        Run(5);
        server.LetIn("2");
        Run(0.1f);
        Assert.Equal("Player 2", services.GetOwnPlayer()!.Name);

        server.IsGone = true;
        server.Hang();
        Run(30);
        Assert.NotNull(game.World.FindComponent<Dialog>());
        Assert.Equal("Player 2", services.GetOwnPlayer()!.Name);

        // It comes back before the player has answered.
        server.IsGone = false;
        Run(5);
        server.LetIn();
        Run(1);
        Assert.True(services.IsConnected);
        Assert.Null(game.World.FindComponent<Dialog>());
    }

    [Fact]
    public void Each_broken_line_has_patience_of_its_own()
    {
        server.LetIn();
        Run(1);
        // Three breaks of 15 seconds make 45, more than the 30 after which a single one has been
        // reported in the test above. That no dialog appears shows that the count starts again
        // with each log-in.
        for (int i = 0; i < 3; i++)
        {
            server.IsGone = true;
            server.Hang();
            Run(15);
            Assert.Null(game.World.FindComponent<Dialog>());
            server.IsGone = false;
            Run(5);
            server.LetIn();
            Run(1);
        }
    }

    /// <summary>Each laptop that was opened again asked whether to reconnect, while its network was still coming up.</summary>
    [Fact]
    public void A_machine_that_has_slept_looks_for_its_server_before_it_tells()
    {
        server.LetIn();
        Run(1);
        server.IsGone = true;
        server.Hang();
        Run(3);
        game.Step(1, 3600);
        Run(10);
        // If the long step counted as time without a server, the dialog would be up by now. It may
        // come only within the next 20 seconds.
        Assert.Null(game.World.FindComponent<Dialog>());
        Run(20);
        Assert.NotNull(game.World.FindComponent<Dialog>());
    }

    /// <summary>The picture that covers the menu would stay for ever.</summary>
    [Fact]
    public void A_server_that_takes_the_log_in_and_says_nothing_counts_as_gone()
    {
        // LetIn is not called: the log-in was sent, but no profile comes. The patience for that
        // ends between 19 and 21 seconds.
        Run(19);
        Assert.Null(game.World.FindComponent<Dialog>());
        Run(2);
        Assert.NotNull(game.World.FindComponent<Dialog>());
    }

    [Fact]
    public void What_cannot_travel_holds_nobody_up()
    {
        server.LetIn();
        // Send refuses the float at once, in the caller's hands, so it can't block "next" in the
        // queue.
        Assert.Throws<ArgumentException>(() => services.Send(new FoxieMessage("odd") { ["share"] = 0.5f }));
        services.Send(new FoxieMessage("next"));
        Run(1);
        Assert.Equal(["next"], server.Types);
    }

    [Fact]
    public void Friends_see_whether_the_player_looks_at_the_game()
    {
        var window = (ScriptedInput)game.World.Input.Source;
        server.LetIn();
        Run(1);
        Assert.Empty(server.Messages);
        window.HasFocus = false;
        Run(1);
        window.HasFocus = true;
        Run(1);
        // Only changes of focus are told: nothing after the log-in, then one notice for each of
        // the two changes.
        Assert.Equal([true, false], server.Messages.Select(message => message["away"]));
        Assert.All(server.Types, type => Assert.Equal(FoxieTypes.AwayNotice, type));
    }

    [Fact]
    public void A_face_that_was_seen_once_is_there_without_the_server()
    {
        byte[] face = [1, 2, 3];
        server.LetIn();
        Run(0.1f);
        server.Pictures["fox"] = face;
        Assert.Equal(face, Load());
        // With the picture gone from the server, the second load can succeed only from what the
        // game has kept.
        server.Pictures.Clear();
        Assert.Equal(face, Load());

        byte[]? Load()
        {
            Task<byte[]?> loading = services.LoadImage("fox");
            Assert.True(Patience.Until(() =>
            {
                game.Step();
                return loading.IsCompleted;
            }));
            return Finish(loading);
        }
    }

    [Fact]
    public void The_server_says_when_it_closes()
    {
        server.LetIn();
        server.Push(new FoxieMessage(FoxieTypes.Announcement) { ["minutes"] = 5 });
        Run(0.1f);
        Assert.Contains(game.World.FindComponent<Dialog>()!.Owner.GetAllBelow<Text>(), text => text.Value == LocalizedTerms.Notifications.ServerCloses.With(5));
    }

    /// <summary>Once it is back, a lost line is one again.</summary>
    [Fact]
    public void Whose_server_has_ended_isnt_sent_to_look_at_their_network()
    {
        server.LetIn();
        server.Push(new FoxieMessage(FoxieTypes.Announcement) { ["minutes"] = 0 });
        Run(0.1f);
        Assert.True(game.World.FindComponents<Text>().Exists(static text => text.Value == LocalizedTerms.Notifications.ServerClosesNow));
        LoseServer(LocalizedTerms.Errors.ServerClosedText, within: 12);   // nobody hopes for it as for a line that has broken
        server.IsGone = false;
        Run(5);
        server.LetIn();
        Run(1);
        LoseServer(LocalizedTerms.Errors.ConnectionLostText, within: 30);

        void LoseServer(string told, float within)
        {
            server.IsGone = true;
            server.Hang();
            Run(within);
            Assert.True(game.World.FindComponents<Text>().Exists(text => text.Value == told));
        }
    }

    [Fact]
    public void The_market_is_told_to_whoever_watches_it()
    {
        // The name is "A;%": the backslash keeps its semicolon from ending the field. The second
        // field is the id, so buyer, with id 1, is the player whom LetIn logs in.
        const string seller = "1;7;A\\;%;;;", buyer = "0;1;Own;;;";
        server.LetIn();
        // The catalogue has to come first: it makes item 301 known, and the records below name
        // items only by number.
        server.Push(new FoxieMessage(FoxieTypes.Catalogue) { ["items"] = new[] { "301;Origin;0;100;0;Origin Case" } });
        var heard = new List<string>();
        services.MarketItemUpdated.Add(item => heard.Add($"{item.Definition.Name}: {item.PurchaseCount} for {item.PurchasePrice}, {item.SaleCount} for {item.SalePrice}"));
        services.SaleOpened.Add(sale => heard.Add($"{sale.Id} by {sale.Requester?.Name}"));
        services.OwnRequestOpened.Add(own => heard.Add($"own {own.Kind} of {own.Count}"));
        services.TransactionFinished.Add(closed => heard.Add($"{closed.Result} between {closed.Requester?.Id} and {closed.Counterparty?.Id}"));
        services.RequestClosed.Add(closed => heard.Add($"closed {closed.Id}"));

        Push("update", 0, "301;0.03;2;1.5;1");
        // The seller's name holds the percent sign that also separates the fields here, so Join
        // has to protect it; "s1 by A;%" shows that it comes through whole.
        Push("update", 1, RecordText.Join('%', "301", "s1", seller, "1.5"));
        Push("update", 2, RecordText.Join('%', "301", "s1", seller, "1.5", "1", "1", buyer, "5"));
        // The requester is the player, so this is heard as an own request and not through
        // SaleOpened.
        Push("update", 3, RecordText.Join('%', "301", "s3", buyer, "1.5"));
        Push("update", 4, RecordText.Join('%', "301", "s1", buyer, "1.5", "2", "1", seller, "5"));
        Push("update", 2, RecordText.Join('%', "301", "s2", "nobody", "1.5", "1", "3", "", "6"));
        Push("purchase", 0, "301;0.5;4");
        // Item 999 isn't in the catalogue: the update costs one logged error, and no listener
        // hears of it.
        Push("update", 0, "999;0.03;2;1.5;1");
        Run(0.1f);

        Assert.Equal(
            [
                "Origin Case: 2 for 0.03, 1 for 1.5", "s1 by A;%", "closed s1", "own Sale of 0", "SuccessTransaction between 1 and 7", "closed s2",
                "own Purchase of 4",
            ],
            heard);
        Assert.Equal(1, game.Log.TakeErrors("ZurMarketHandler_update"));

        void Push(string method, int kind, string record) =>
            server.Push(new FoxieMessage($"ZurMarketHandler_{method}") { ["kind"] = kind, ["record"] = record });
    }

    /// <summary>
    /// 60 steps make a second, and the cast drops any fraction of a step: 0.1 seconds are 6 steps.
    /// </summary>
    void Run(float seconds) => game.Step((int)(seconds * 60));

    /// <summary>
    /// The short run lets answers that were already sent reach the asker. GetResult throws the
    /// task's own exception instead of an AggregateException, which Assert.Throws relies on, and
    /// the check before it keeps the test from blocking on an open task.
    /// </summary>
    T Finish<T>(Task<T> task)
    {
        Run(0.1f);
        Assert.True(task.IsCompleted);
        return task.GetAwaiter().GetResult();
    }
}
