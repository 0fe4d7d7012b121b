/*
 * Takes FoxieVorn through log-in, sign-out and change of account against a scripted server. The
 * constructor connects and lets player 1 in, so the tests begin logged in with a made-up account.
 * Time passes only when the game is stepped: Run does so for some seconds, Finish until a task is
 * done. In between, a test answers as the server would, and reads from it which log-ins and
 * messages have come.
 */
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.Tests.WebSocket;

public sealed class SignInTests : IDisposable
{
    readonly TestWorld game = new();
    readonly ScriptedServices server = new();
    readonly FoxieVorn services;

    public SignInTests()
    {
        // Tests make further ServicesLogIn objects for the same "test" to see what was stored, not
        // what this one remembers.
        services = FoxieVorn.Install(server.Open, new ServicesLogIn("test", 1));
        services.Connect();
        // The log-in has to be sent before the server can answer it.
        Run(0.1f);
        server.LetIn("1");
        Run(0.5f);
    }

    /// <summary>
    /// This follows the newest log-in, so a test that needs an earlier name must copy it first.
    /// </summary>
    string Name => server.LastLogIn.FindText("token")!;

    public void Dispose() => game.Dispose();

    [Fact]
    public void Nothing_of_a_player_is_left_for_the_next_one_and_the_made_up_account_stays()
    {
        string madeUp = Name;
        services.Send(new FoxieMessage(FoxieTypes.RoomNotice) { ["room"] = "eu%one" });
        Run(1);
        server.Messages.Clear();
        services.Send(new FoxieMessage("of the first"));
        // Nobody answers this request. Signing out has to complete it without an exception, or its
        // caller would wait for ever.
        Task<FoxieMessage?> unanswered = services.Request(new FoxieMessage("of the first"));
        Finish(services.SignOut());
        // Half a minute is time enough for a reconnection, which would show as a second log-in, an
        // open line or a dialog.
        Run(30);

        Assert.True(unanswered.IsCompletedSuccessfully);
        Assert.Equal((1, 0, true), (server.LogIns, server.OpenLines, services.IsSignedOut));
        Assert.Null(services.GetOwnPlayer());
        Assert.Null(services.Profile.Get(ProfileKeys.Name));
        Assert.Null(VornSignIn.Credentials);
        Assert.Null(game.World.FindComponent<Dialog>());

        Finish(services.SignIn(" Anna ", "secret"));
        Run(0.1f);
        // The name is trimmed and put in lower case, " Anna " becoming "anna", and no new account
        // is asked for.
        Assert.Equal(("anna", "secret", null), (Name, server.LastLogIn.FindText("password"), server.LastLogIn.FindNumber("create")));
        Assert.True(services.IsSignedOut);
        server.LetIn("2");
        Run(1);
        Assert.Equal((false, "Player 2"), (services.IsSignedOut, services.GetOwnPlayer()!.Name));
        // Neither the two messages of the first player nor their room notice may go out over the
        // line of the second.
        Assert.Empty(server.Messages);

        // Over an open line, which is closed first.
        Assert.Equal("Player 1", services.EarlierPlayer);
        Finish(services.ContinueAsBefore());
        Run(0.1f);
        Assert.Equal((madeUp, 1), (Name, server.OpenLines));
        Assert.DoesNotContain("secret", File.ReadAllText(Path.Join(game.World.Device.DataFolder, "credentials.json")), StringComparison.Ordinal);
    }

    /// <summary>Under the one that they had at the log-in, players would not know themselves.</summary>
    [Fact]
    public void The_made_up_account_is_offered_under_its_newest_name()
    {
        Task renaming = services.Rename("Anna");
        Run(1);
        // The answer is matched by the id of its request, here the last message sent. Without the
        // second of running before it there would be none to take the id from.
        server.Push(new FoxieMessage(FoxieTypes.Rename) { [FoxieMessage.RequestIdKey] = server.Messages[^1].RequestId });
        Finish(renaming);
        Finish(services.SignOut());
        Assert.Equal("Anna", services.EarlierPlayer);
    }

    [Theory]
    [InlineData(ServerErrorCode.WrongNameOrPassword)]
    [InlineData(ServerErrorCode.Replaced)]
    public void Who_was_refused_is_signed_out_until_somebody_is_let_in(ServerErrorCode code)
    {
        server.PushText($"{(int)code}");
        Run(30);
        // Still the one log-in of the constructor: a refusal is not followed by new attempts.
        Assert.Equal((1, true), (server.LogIns, services.IsSignedOut));
        Assert.True(new ServicesLogIn("test", 1).IsSignedOut);

        services.Connect();
        Run(0.1f);
        // Connecting is not enough. The mark, which is also on disk, goes only when the server
        // lets the player in.
        Assert.True(services.IsSignedOut);
        server.LetIn();
        Run(0.1f);
        Assert.False(new ServicesLogIn("test", 1).IsSignedOut);
    }

    [Fact]
    public void A_new_account_is_asked_for_until_the_answer_comes_and_a_refusal_names_the_reason()
    {
        Finish(services.SignIn("anna", "secret", makesAccount: true));
        Run(0.1f);
        server.Hang();
        Run(2);
        // One log-in from the constructor, one from SignIn, and one after the line broke. The last
        // must still carry "create", as no answer had come.
        Assert.Equal(3, server.LogIns);
        Assert.Equal(1, server.LastLogIn.FindNumber("create"));

        server.PushText($"{(int)ServerErrorCode.WrongNameOrPassword}");
        Run(0.1f);
        // The same code means a wrong password at an ordinary log-in, but a taken name when an
        // account was to be made.
        Assert.Contains(game.World.FindComponent<Dialog>()!.Owner.GetAllBelow<Text>(), text => text.Value == LocalizedTerms.Account.NameTaken);
    }

    [Fact]
    public void Each_log_in_is_told_when_everything_is_new()
    {
        var heard = new List<string>();
        services.LobbyChanged.Add(() => heard.Add("lobby"));
        services.LoggedIn.Add(() => heard.Add($"in as {services.GetOwnPlayer()!.Name}"));
        server.Hang();
        Run(2);
        server.LetIn("3");
        server.Push(new FoxieMessage(FoxieTypes.Profile) { [ProfileKeys.Unread] = 3 });
        Run(0.1f);
        // Each is told once, and the new player is already known by then.
        Assert.Equal(["lobby", "in as Player 3"], heard);
    }

    /// <summary>
    /// One step is a sixtieth of a second, so Run(0.1f) makes 6 steps.
    /// </summary>
    void Run(float seconds) => game.Step((int)(seconds * 60));

    void Finish(Task task)
    {
        for (int frame = 0; !task.IsCompleted && frame < 120; frame++)
            game.Step();
        // Throws again what the task threw, so that a failure is not lost.
        task.GetAwaiter().GetResult();
    }
}
