/*
 * Takes a player through being refused, signing in, making an account and losing the line, with
 * ScriptedServices as the server. The constructor leaves each test in the ready main menu after
 * one accepted login, so the next login a test causes is number 2. Tests push an error code or let
 * the server hang, use the dialogs by their captions, and read from the last login who wanted in.
 * The listener count taken before the menu loads serves as the measure for what a closed menu
 * leaves behind.
 */
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Vorn;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Tests.Ui;
using Quorvane.Zandrove.Tests.WebSocket;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.Tests.Menu;

/// <summary>A player in the menu who has to say who they are.</summary>
public sealed class SignInScreenTests : IDisposable
{
    readonly UiFixture ui = new();
    readonly ScriptedServices server = new();
    readonly int listenersBefore;

    public SignInScreenTests()
    {
        GameScenes.Register();
        FoxieVorn.Install(server.Open, new ServicesLogIn("test", 1), SceneNames.Welcome).Connect();
        // Counted after the services are installed and before the menu loads, so it holds no
        // listener of the menu.
        listenersBefore = CountListeners();
        ui.World.Scenes.Load(SceneNames.Main);
        ui.Run(0.1f);
        server.LetIn();
        ui.Until(StandsInMenu);
    }

    /// <summary>
    /// Belongs to the latest login, so it changes with each new one. A test that needs an earlier
    /// value has to keep it.
    /// </summary>
    string Name => server.LastLogIn.FindText("token")!;

    public void Dispose() => ui.Dispose();

    [Fact]
    public void Whoever_is_refused_reads_why_and_gets_in_again()
    {
        // Kept now, because the login as Anna replaces it. Going on with the stored account must
        // send the same token again.
        string madeUp = Name;
        server.PushText($"{(int)ServerErrorCode.Replaced}");
        ReadAndClose(LocalizedTerms.Account.SignedInElsewhereTitle, LocalizedTerms.Account.SignInAgain);
        Assert.Equal(1, server.LogIns);   // nothing connects by itself

        Write("Anna");
        ui.Click(LocalizedTerms.Account.SignIn);
        // Only the name has been written, so nothing is sent. The next text goes into the field
        // that then has the focus, and it must not be readable.
        ReadAndClose(LocalizedTerms.Account.MissingCredentials, LocalizedTerms.Common.Ok);
        Write("secret");
        Assert.False(ui.Shows("secret"));
        ui.Press(Key.Enter);
        ui.Until(() => server.LogIns == 2);
        // The name is sent in small letters, however it was typed.
        Assert.Equal("anna", Name);

        server.PushText($"{(int)ServerErrorCode.WrongNameOrPassword}");
        ReadAndClose(LocalizedTerms.Account.SignInFailedTitle, LocalizedTerms.Common.Retry);
        Assert.True(ui.Shows("anna"));

        ui.Click(LocalizedTerms.Account.UseStored);
        ui.Until(() => server.LogIns == 3);
        Assert.Equal(madeUp, Name);
        server.LetIn();
        ui.Until(StandsInMenu);
    }

    /// <summary>A typing mistake makes no account, and everybody sees as whom they can go on without a password.</summary>
    [Fact]
    public void Only_who_asks_for_a_new_account_gets_one()
    {
        ui.World.Scenes.Load(SceneNames.Welcome);
        ui.Until(() => ui.World.FindComponent<LoginDialog>() != null);
        ui.Step(2);
        Assert.True(ui.Shows("Player 1"));
        ui.Click(LocalizedTerms.Account.NewAccount);
        ReadAndClose(LocalizedTerms.Account.MissingCredentials, LocalizedTerms.Common.Ok);
        Write("Anna");
        ui.Press(Key.Enter);
        Write("secret");
        ui.Click(LocalizedTerms.Account.NewAccount);
        ui.Until(() => server.LogIns == 2);
        // The number 1 under "create" is what asks for a new account. A plain login leaves it out,
        // so FindNumber gives null there.
        Assert.Equal(("anna", 1), (Name, server.LastLogIn.FindNumber("create")));

        server.PushText($"{(int)ServerErrorCode.WrongNameOrPassword}");
        ReadAndClose(LocalizedTerms.Account.NameTaken, LocalizedTerms.Common.Retry);
        ui.Click(LocalizedTerms.Account.UseStored);
        ui.Until(() => server.LogIns == 3);
        // The wish for a new account must not stick to the next login.
        Assert.Null(server.LastLogIn.FindNumber("create"));
    }

    /// <summary>
    /// Both ways to confirm, button and Enter, have to sign in and not create.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Nobody_begins_anew_because_of_a_typing_mistake(bool usesMouse)
    {
        ui.World.Scenes.Load(SceneNames.Welcome);
        ui.Until(() => ui.World.FindComponent<LoginDialog>() != null);
        ui.Step(2);
        Write("Amna");
        ui.Press(Key.Enter);
        Write("secret");
        if (usesMouse)
            ui.Click(LocalizedTerms.Account.SignIn);
        else
            ui.Press(Key.Enter);
        ui.Until(() => server.LogIns == 2);
        Assert.Equal(("amna", null), (Name, server.LastLogIn.FindNumber("create")));
    }

    [Fact]
    public void A_lost_line_offers_another_try_over_whatever_is_open()
    {
        // Set before the line hangs, so that no new connection succeeds while the loss is being
        // noticed.
        server.IsGone = true;
        server.Hang();
        ui.Run(25);
        Assert.True(ui.Shows(LocalizedTerms.Errors.ConnectionLost));

        // Whoever tries again in vain hears it again.
        ui.Click(LocalizedTerms.Errors.Reconnect);
        ui.Run(1);
        // The message goes at the click, so seeing it again later shows that the second try has
        // failed too.
        Assert.False(ui.Shows(LocalizedTerms.Errors.ConnectionLost));
        ui.Run(35);
        Assert.True(ui.Shows(LocalizedTerms.Errors.ConnectionLost));
        server.IsGone = false;
        ui.Click(LocalizedTerms.Errors.Reconnect);
        ui.Until(() => server.LogIns == 2);
        server.LetIn();
        ui.Run(0.1f);
        Assert.True(StandsInMenu() && FoxieVorn.Instance!.IsConnected);
    }

    [Fact]
    public void Whoever_has_lost_the_line_can_sign_in_elsewhere_instead_of_waiting()
    {
        server.IsGone = true;
        server.Hang();
        ui.Run(25);
        ui.Click(LocalizedTerms.Account.SignIn);
        Assert.True(Patience.Until(IsAsked));   // the line ends on a thread of its own

        // Nobody is signed in behind the question who they are.
        server.IsGone = false;
        // The server could be reached again, but the count stays at 1 as long as the dialog is
        // open. Otherwise the player would be signed in while still choosing an account.
        ui.Run(10);
        Assert.Equal(1, server.LogIns);
        ui.Click(LocalizedTerms.Account.UseStored);
        ui.Until(() => server.LogIns == 2);

        bool IsAsked()
        {
            ui.Step();
            return ui.World.FindComponent<LoginDialog>() != null;
        }
    }

    /// <summary>A search that still ran has found a match. Nobody else would open the line again, in the match or after it.</summary>
    [Fact]
    public void A_lost_line_is_opened_again_when_the_question_goes_with_the_menu()
    {
        server.IsGone = true;
        server.Hang();
        ui.Run(25);
        Assert.True(ui.Shows(LocalizedTerms.Errors.ConnectionLost));
        server.IsGone = false;
        // Loading the menu anew takes the question away without a click on it, and the second
        // login has to come from that alone.
        ui.World.Scenes.Load(SceneNames.Main);
        ui.Until(() => server.LogIns == 2);
    }

    /// <summary>Each would keep a whole menu in memory, and after each match there is another one.</summary>
    [Theory]
    [InlineData]
    [InlineData("Profile", "Inventory", "Friends", "Messages", "Settings", "Play")]
    public void Nothing_of_a_menu_that_has_gone_listens_to_the_services(params string[] visited)
    {
        foreach (string place in visited)
            ui.Click(place);
        // Shows that the menu listens at all. Without this, equal counts at the end would prove
        // nothing.
        Assert.True(CountListeners() > listenersBefore);
        ui.World.Scenes.Load(SceneNames.Welcome);
        ui.Run(0.2f);
        Assert.Equal(listenersBefore, CountListeners());
    }

    /// <summary>
    /// Adds up the listeners of all callback properties by reflection, so a callback added later is
    /// counted without a change here. The type is compared by the start of its name because a
    /// generic one is called, for example, VornCallback`1.
    /// </summary>
    static int CountListeners() => typeof(FoxieVorn).GetProperties()
        .Where(static property => property.PropertyType.Name.StartsWith(nameof(VornCallback), StringComparison.Ordinal))
        .Sum(static property => (int)property.PropertyType.GetProperty(nameof(VornCallback.Listeners))!.GetValue(property.GetValue(FoxieVorn.Instance))!);

    static bool StandsInMenu() => MainController.Instance.Exists() && MainController.WhenReady().IsCompleted;

    /// <summary>
    /// Waits for the text, since it may come some frames after its cause, and makes sure that it is
    /// gone. A dialog left open would disturb the next step.
    /// </summary>
    void ReadAndClose(string text, string button)
    {
        ui.Until(() => ui.Shows(text));
        ui.Click(button);
        ui.Run(0.3f);
        Assert.False(ui.Shows(text));
    }

    /// <summary>
    /// Types into whatever has the focus, so the caller must have brought it to the right field.
    /// The step lets the screen take the text in.
    /// </summary>
    void Write(string text)
    {
        ui.Input.Type(text);
        ui.Step();
    }
}
