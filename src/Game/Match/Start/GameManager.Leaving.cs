using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>Every way out of a match goes through <see cref="LeaveAsync"/>.</summary>
public sealed partial class GameManager
{
    /// <summary>Nobody is kept in a match by something that doesn't end.</summary>
    static readonly TimeSpan LongestStep = TimeSpan.FromSeconds(5);

    readonly List<Func<IEnumerator<Wait>>> exitRoutines = [];
    Task? leaving;

    /// <summary>Only results and the vote for the next level are left.</summary>
    bool IsOver => game?.CurrentStateId >= GameStateId.LevelUp;

    /// <summary>Runs before the room is left.</summary>
    public void AddExitRoutine(Func<IEnumerator<Wait>> routine) => exitRoutines.Add(routine);

    /// <summary>Asks the player first.</summary>
    public void RequestLeave() => ConfirmAndLeave().Forget();

    /// <summary>Asks the player first.</summary>
    /// <returns>Whether the match was left.</returns>
    public async Task<bool> ConfirmAndLeave()
    {
        if (!await ConfirmLeave())
            return false;
        await LeaveAsync(IsOver, null);
        return true;
    }

    /// <summary>Only asks the player.</summary>
    public async Task<bool> ConfirmLeave()
    {
        bool losesReward = !IsOver && GameController.LocalTeam != Team.None;
        var leave = new DialogButton(static () => LocalizedTerms.Pause.Leave) { IsLoss = losesReward };
        string text = losesReward ? LocalizedTerms.Pause.LeaveText : LocalizedTerms.Pause.LeaveEndText;
        Dialog question = Dialogs.CreateConfirm(LocalizedTerms.Pause.LeaveTitle, text, leave);
        await CoroutineAwaiter.AwaitRoutine(question.WaitForResult());
        return question.Result == leave;
    }

    /// <summary>The match was played to its end.</summary>
    public void LeaveMatch() => Leave(finished: true);

    public void Leave(bool finished) => LeaveAsync(finished, null).Forget();

    public void LeaveWithError(string error) => LeaveAsync(finished: false, error).Forget();

    /// <summary>Ends when the exit handler has run. Whoever leaves while somebody does so waits for the same end.</summary>
    /// <param name="isLost">See <see cref="MatchExitHandler"/>.</param>
    public Task LeaveAsync(bool finished, string? error, bool isLost = false) => leaving ??= Run(finished, error, isLost);

    async Task Run(bool finished, string? error, bool isLost)
    {
        await Task.Yield();   // "leaving" is set from here on
        loading?.Stop();
        left.Cancel();
        if (!isLost)
        {
            ReconnectDialog.Hide();
            Dialogs.ShowProgress(LocalizedTerms.Errors.Busy, LocalizedTerms.MatchFailure.Leaving);
        }

        await Try("telling the match", () =>
        {
            game?.RaiseGameEnded();
            return Task.CompletedTask;
        });
        await Try("ending the match", () =>
        {
            PlayerControls.Instance?.BindPlayer(null);   // leaving the room ends the life: it would look like a death
            game?.Owner.Active = false;
            return Task.CompletedTask;
        });
        foreach (Func<IEnumerator<Wait>> routine in exitRoutines)
            await Try("an exit routine", async () => await CoroutineAwaiter.AwaitRoutine(routine()));
        await Try("leaving the room", async () =>
        {
            await comingBack.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
            RelayNetwork.Client.LocalPlayer.ClearAll();
            TakenRoom.Value = null;
            await RelayTasks.LeaveAndDisconnect();
        });
        TellWhereThePlayerIs(null);
        CurrentIdentity.Value = null;

        // The dialog goes with the scene: without it, the bare level would flash up.
        CurrentExit.Value!(finished, error, isLost);
    }

    /// <summary>What fails or takes too long is logged, and the way out goes on.</summary>
    async Task Try(string what, Func<Task> step)
    {
        try
        {
            await step().WaitAsync(LongestStep, World.Clock);
        }
        catch (Exception e)
        {
            Log.Error($"On the way out of the match, {what} failed: {e}");
        }
    }
}
