/*
 * Drives dialogs, busy boxes and error messages through a UiFixture, which clicks by visible text,
 * presses keys and steps frames. A dialog is created hidden, then shown or awaited, and removes
 * itself a few frames after its answer, which stays readable in Result. UiTaskRunner puts a box
 * over the screen while a task runs, and tests hold that task open with a TaskCompletionSource
 * until they want it to end. Other tests look at which screen Escape reaches and which text a
 * failure is given.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.RpcSupport;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Relay;
using Xunit;

namespace Quorvane.Zandrove.Tests.Ui;

public sealed class DialogTests : IDisposable
{
    readonly UiFixture ui = new();

    public void Dispose() => ui.Dispose();

    [Fact]
    public void A_question_answers_with_the_pressed_button_and_goes()
    {
        Dialog dialog = Dialogs.CreateConfirm("Leave?", "Your lobby stays open.");
        Assert.False(dialog.IsVisible);
        DialogButton? answer = null;
        dialog.ShowWithCallback(pressed => answer = pressed);
        ui.Step(10);

        ui.Click(Dialogs.CancelButton.Text);
        ui.Step(3);

        Assert.Same(Dialogs.CancelButton, answer);
        Assert.Same(Dialogs.CancelButton, dialog.Result);
        // Exists asks whether the dialog is still part of the scene; the C# object itself can
        // still be read, as Result shows.
        Assert.False(dialog.Exists());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Enter_gives_the_first_answer_unless_something_is_lost_with_it(bool isLoss)
    {
        var yes = new DialogButton("Yes") { IsLoss = isLoss };
        Dialog dialog = Dialogs.CreateConfirm("Really?", "It is late.", yes);
        dialog.Show();
        ui.Step(10);
        ui.Press(Key.Enter);
        // With a loss at stake Enter answers nothing and the dialog goes on waiting, so Result is
        // null.
        Assert.Same(isLoss ? null : yes, dialog.Result);
    }

    [Fact]
    public void Enter_gives_up_no_wait()
    {
        // Cancel is the first button here and yet Enter must not press it, or a stray key would
        // break off the wait.
        Dialog dialog = Dialogs.Create("Joining the match", "Please wait.", Dialogs.CancelButton);
        dialog.Show();
        ui.Step(10);
        ui.Press(Key.Enter);
        Assert.Null(dialog.Result);
    }

    [Fact]
    public void A_dialog_goes_also_when_its_answer_comes_to_nothing()
    {
        Dialog dialog = Dialogs.CreateConfirm("Leave?", "Your lobby stays open.");
        // The callback throws after the button was pressed. The dialog must still go, and the
        // exception must end up in the log exactly once.
        dialog.ShowWithCallback(static _ => throw new InvalidOperationException("the lobby is gone"));
        ui.Step(10);

        ui.Click(Dialogs.OkButton.Text);
        ui.Step(3);

        Assert.False(dialog.Exists());
        Assert.Equal(1, ui.Log.TakeErrors("the lobby is gone"));
    }

    [Fact]
    public void A_scene_that_cannot_be_built_leaves_the_player_a_way_to_try_again()
    {
        int tries = 0;
        Scenes.Register("Second try", scene =>
        {
            // The first build throws before the object exists; the second, after Retry, creates
            // "Table". Finding it proves that the scene was really built again.
            _ = new SceneObject(++tries == 1 ? throw new InvalidOperationException("no wood") : "Table");
        });
        // Must come before Load, or nobody would be there to offer the second try.
        SceneFailureDialog.Watch(ui.World);
        ui.World.Scenes.Load("Second try");
        ui.Step(10);
        Assert.Equal(1, ui.Log.TakeErrors("The scene \"Second try\" could not be built"));

        ui.Click(LocalizedTerms.Common.Retry);
        ui.Step(3);
        Assert.NotNull(ui.World.Find("Table"));
    }

    [Fact]
    public void Behind_a_busy_box_nothing_can_be_clicked_typed_or_left()
    {
        int closed = 0, clicked = 0;
        ui.Root.AddButton("Play", Rectangle.At(Corner.Left, 0, 0, 100, 40), "Play").Clicked += () => clicked++;
        ui.Root.AddCloseButton("Close", Rectangle.At(Corner.TopRight, 0, 0, 40, 40)).CloseAction = () => closed++;
        TextField field = ui.Root.AddTextField("Name", Rectangle.At(Corner.Bottom, 0, 0, 200, 40));
        ui.Step();
        // The field has the focus before the box appears, so the typed "x" would land in it if the
        // box didn't keep it out.
        field.Focus();

        // The request stays open until SetResult, which keeps the busy box on screen for as long
        // as the test needs it.
        var request = new TaskCompletionSource();
        Task run = UiTaskRunner.RunWithProgress(request.Task);
        ui.Input.Type("x");
        ui.Step();
        ui.Click("Play");
        ui.Press(Key.Escape);
        Assert.Equal((0, 0, ""), (clicked, closed, field.Value));

        request.SetResult();
        ui.Until(() => run.IsCompleted);
        ui.Step();
        // The same click and key now work. Without this, the zeros above could also mean that the
        // button and Escape never did anything.
        ui.Click("Play");
        ui.Press(Key.Escape);
        Assert.Equal((1, 1), (clicked, closed));
    }

    [Fact]
    public void What_a_request_asks_the_player_can_be_answered()
    {
        Task run = UiTaskRunner.RunWithProgress(Ask());   // asks before anybody shows a busy box
        ui.Step(20);
        ui.Click(Dialogs.OkButton.Text);
        ui.Until(() => run.IsCompleted);

        // An async method runs at once up to its first wait, so the question exists before
        // RunWithProgress is even called. It must nevertheless be clickable with the busy box
        // around; otherwise the task would wait for an answer nobody can give.
        static async Task Ask() => await CoroutineAwaiter.AwaitRoutine(Dialogs.CreateConfirm("Leave the match?", "").WaitForResult());
    }

    [Fact]
    public void Escape_closes_the_topmost_screen_alone()
    {
        var closed = new List<string>();
        foreach (string name in (string[])["Below", "Above"])
        {
            SceneObject screen = ui.Root.AddPanel(name, Rectangle.Fill());
            screen.AddCloseButton("Close", Rectangle.At(Corner.TopRight, 0, 0, 40, 40)).CloseAction = () =>
            {
                closed.Add(name);
                // Closing is up to the action. Once "Above" is inactive it no longer takes Escape,
                // and the next press reaches "Below".
                screen.Active = false;
            };
        }

        ui.Press(Key.Escape);
        Assert.Equal(["Above"], closed);
        ui.Press(Key.Escape);
        Assert.Equal(["Above", "Below"], closed);
    }

    [Fact]
    public void Escape_does_not_reach_past_a_dialog_that_can_not_be_closed()
    {
        int closed = 0;
        SceneObject screen = ui.Root.AddPanel("Below", Rectangle.Fill());
        screen.AddCloseButton("Close", Rectangle.At(Corner.TopRight, 0, 0, 40, 40)).CloseAction = () => closed++;
        // Choice brings no close button, so Escape finds nothing to close in it, yet must not go
        // on to the screen below while it is shown.
        var dialog = ui.Root.AddPanel("Above", Rectangle.Fill()).Add(new Choice());
        dialog.Show();
        ui.Press(Key.Escape);
        Assert.Equal(0, closed);
        dialog.Hide();
        ui.Press(Key.Escape);
        Assert.Equal(1, closed);
    }

    [Fact]
    public void A_scene_may_begin_with_an_alert()
    {
        int closed = 0;
        bool isBuilt = false;
        Scenes.Register("Begins with an alert", scene =>
        {
            // The alert is shown while its scene is still being built. It must neither stop the
            // building nor be cleared away by it, and its button must still call back thirty
            // frames later.
            Dialogs.ShowAlert("Welcome", "", () => closed++);
            isBuilt = true;
        });
        ui.World.Scenes.LoadNow("Begins with an alert");
        ui.Step(30);
        Assert.True(isBuilt);
        ui.Click(LocalizedTerms.Common.Ok);
        ui.Step(3);
        Assert.Equal(1, closed);
    }

    [Fact]
    public void A_dialog_that_goes_with_its_scene_ends_unanswered()
    {
        Scenes.Register("Empty for dialogs", _ => { });
        Dialog dialog = Dialogs.CreateConfirm("Leave?", "");
        bool ended = false;
        Task busy = UiTaskRunner.RunWithProgress(Ask());
        ui.Step();

        // Replacing the scene takes the dialog with it. The routine that waits for the answer must
        // then end, or Ask and the busy task around it would wait for ever.
        ui.World.Scenes.LoadNow("Empty for dialogs");
        ui.Until(() => busy.IsCompleted);

        Assert.True(ended);
        Assert.Null(dialog.Result);
        Assert.Empty(ui.Log.Lines);

        async Task Ask()
        {
            await CoroutineAwaiter.AwaitRoutine(dialog.WaitForResult());
            // Reached only if the wait returns without an exception; together with the empty log
            // this shows an ordinary end without an answer.
            ended = true;
        }
    }

    [Fact]
    public async Task A_failed_request_is_logged_once_and_told_to_the_player()
    {
        var request = new TaskCompletionSource<string>();
        Task<string?> run = UiTaskRunner.RunWithProgress(request.Task);
        request.SetException(new InvalidOperationException("no such item"));
        ui.Until(() => run.IsCompleted);
        ui.Step();

        // RunWithProgress swallows the failure and gives null instead, so a caller has to expect
        // null. The player has been told by then, and the busy text is gone.
        Assert.Null(await run);
        Assert.Equal(1, ui.Log.TakeErrors("no such item"));
        Assert.True(ui.Shows(LocalizedTerms.Errors.SomethingWentWrong));
        Assert.False(ui.Shows(LocalizedTerms.Errors.Busy));
    }

    [Fact]
    public async Task A_strict_request_passes_its_failure_on_when_the_box_has_gone()
    {
        Dialog box = Dialogs.Create("Joining", "");
        var request = new TaskCompletionSource();
        // Unlike RunWithProgress, ShowWhile hands the exception to its caller. The box is visible
        // as soon as the call returns and must be gone by the time the task completes, so that the
        // caller can show a message of its own.
        Task run = UiTaskRunner.ShowWhile(box, request.Task);
        Assert.True(box.IsVisible);
        request.SetException(new IOException());
        ui.Until(() => run.IsCompleted);
        Assert.False(box.Exists());
        await Assert.ThrowsAsync<IOException>(() => run);
    }

    [Fact]
    public void A_failed_match_is_explained_and_a_cancelled_one_is_not()
    {
        ServiceErrorPresenter.Show(new OperationCanceledException());
        // A cancelled request opens no dialog at all. The other failure has no wording of its own
        // and is told with its number, here -1.
        Assert.Null(ui.World.FindComponent<Dialog>());
        ServiceErrorPresenter.Show(new JoinRoomFailedException((short)RoomErrorCode.InternalServerError, "a fault"));
        Assert.True(ui.Shows("The match could not be joined (code -1)."));
    }

    /// <summary>What happens when friends follow each other needs no number.</summary>
    [Theory]
    [InlineData(RoomErrorCode.GameFull, "is full")]
    [InlineData(RoomErrorCode.SlotError, "is full")]
    [InlineData(RoomErrorCode.GameClosed, "join that match any more")]
    [InlineData(RoomErrorCode.GameDoesNotExist, "join that match any more")]
    [InlineData(RoomErrorCode.UserBlocked, "players of its lobby")]
    [InlineData(RoomErrorCode.JoinFailedFoundExcludedUserId, "removed from the match")]
    public void Whoever_cannot_follow_into_a_match_reads_why(RoomErrorCode code, string reason) =>
        Assert.Contains(reason, ServiceErrorPresenter.TextOf(new JoinRoomFailedException((short)code, "")), StringComparison.Ordinal);

    /// <summary>
    /// Each kind of failure has its own text: a refusal by a service, an answer that never came,
    /// and a connection that failed, which names the host that was tried.
    /// </summary>
    [Fact]
    public void Whatever_the_services_refuse_is_explained_on_either_line()
    {
        Assert.Equal(LocalizedTerms.Refusals.Blocked, ServiceErrorPresenter.TextOf(new RpcError3102()));
        Assert.Equal(LocalizedTerms.Refusals.NoAnswer, ServiceErrorPresenter.TextOf(new RpcTimeoutException("silence")));
        Assert.Contains(VornSettings.Instance.PrimaryHost, ServiceErrorPresenter.TextOf(new RpcConnectionException()), StringComparison.Ordinal);
    }

    [Fact]
    public void Every_button_beyond_two_makes_the_dialog_wider()
    {
        // Builds a dialog with that many buttons and measures its panel; the dialog need not be
        // shown for that.
        float WidthWith(int count)
        {
            Dialog dialog = Dialogs.Create("Title", "Text", [.. Enumerable.Range(0, count).Select(i => new DialogButton($"{i}"))]);
            return dialog.Owner.FindChild("Panel")!.Require<Rectangle>().Width;
        }

        Assert.Equal(WidthWith(1), WidthWith(2));
        // The step from two to three buttons equals the one from three to four, so the width grows
        // evenly. The last check rules out a step of zero, which would satisfy this line too.
        Assert.Equal(WidthWith(4) - WidthWith(3), WidthWith(3) - WidthWith(2));
        Assert.True(WidthWith(3) > WidthWith(2));
    }

    /// <summary>
    /// A dialog with nothing added to BaseDialog, and so without a button to close it.
    /// </summary>
    sealed class Choice : BaseDialog;
}
