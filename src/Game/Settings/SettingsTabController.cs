using Quorvane.Engine;

namespace Quorvane.Zandrove.Settings;

/// <summary>
/// Base of all settings tabs: what the player changes stays in the controls until it is applied, and nobody leaves without deciding about
/// it. Overriders of <see cref="OnShow"/> call the base first, then fill their controls, and only then listen to them.
/// </summary>
public abstract class SettingsTabController<T> : TabController<T>, ISettingsTab
    where T : SettingsTabController<T>
{
    public bool HasUnappliedChanges { get; private set; }

    public Action<bool>? ChangesChanged { get; set; }

    public void Apply() => ApplyThen(null);

    /// <param name="next">Runs once everything is stored, and not if that fails.</param>
    public async void ApplyThen(Action? next)
    {
        if (await TryApply())
            next?.Invoke();
    }

    public abstract void ResetToDefaults();

    /// <summary>Asks the player when something isn't applied.</summary>
    public override void RequestLeave(Action<bool> answer)
    {
        ArgumentNullException.ThrowIfNull(answer);
        if (!HasUnappliedChanges)
        {
            answer(true);
            return;
        }

        var apply = new DialogButton(static () => LocalizedTerms.Settings.Apply);
        var discard = new DialogButton(static () => LocalizedTerms.Settings.Discard);
        Dialog question = Dialogs.Create(LocalizedTerms.Settings.LeaveTitle, LocalizedTerms.Settings.LeaveQuestion, apply, discard, Dialogs.CancelButton);
        question.ShowWithCallback(async chosen => answer(chosen == apply ? await TryApply() : chosen == discard));
    }

    protected override void OnShow() => SetHasUnappliedChanges(false);

    /// <summary>Writes what the controls show into the settings, and stores them.</summary>
    protected abstract IEnumerator<Wait> SaveRoutine();

    protected void MarkChanged() => SetHasUnappliedChanges(true);

    void SetHasUnappliedChanges(bool hasChanges)
    {
        HasUnappliedChanges = hasChanges;
        ChangesChanged?.Invoke(hasChanges);
    }

    /// <returns>False when the device didn't take the settings: the player was told, and the changes are still there.</returns>
    async Task<bool> TryApply()
    {
        Dialog busy = Dialogs.ShowProgress(LocalizedTerms.Settings.Saving, LocalizedTerms.Common.PleaseWait);
        try
        {
            await CoroutineAwaiter.AwaitRoutine(SaveRoutine());
        }
        catch (Exception error)
        {
            busy.Hide();   // the log has it already
            Dialogs.ShowError(LocalizedTerms.Settings.NotSaved, LocalizedTerms.Settings.NotSavedReason.With(error.Message));
            return false;
        }

        busy.Hide();
        if (this.Exists())
            SetHasUnappliedChanges(false);
        return true;
    }
}
