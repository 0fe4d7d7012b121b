using Quorvane.Backend;
using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.App.Server;

/// <summary>Asks what shall become of a damaged store: only its player knows whether there is a copy.</summary>
static class DamagedStoreDialog
{
    static readonly TimeSpan TimeBetweenLooks = TimeSpan.FromSeconds(0.1);

    /// <returns>True to begin with an empty one; false to leave the game.</returns>
    public static async Task<bool> Ask(DamagedStoreException damage)
    {
        // A dialog goes with its scene, so the first one must stand.
        while (World.Current.FindComponent<Canvas>() == null)
            await Task.Delay(TimeBetweenLooks, World.Current.Clock);
        while (true)
        {
            var leave = new DialogButton(static () => LocalizedTerms.Account.LeaveGame);
            var setAside = new DialogButton(static () => LocalizedTerms.Errors.SetAside);
            if (await Ask(LocalizedTerms.Errors.StoreDamagedTitle, LocalizedTerms.Errors.StoreDamaged.With(damage.File), leave, setAside) != setAside)
                return false;
            if (await Ask(LocalizedTerms.Errors.SetAsideTitle, LocalizedTerms.Errors.SetAsideText, Dialogs.CancelButton, setAside) == setAside)
                return true;
        }
    }

    static async Task<DialogButton?> Ask(string title, string text, params DialogButton[] answers)
    {
        Dialog dialog = Dialogs.Create(title, text, answers);
        dialog.SetFailure(Icons.Lock);
        await CoroutineAwaiter.AwaitRoutine(dialog.WaitForResult());
        return dialog.Result;
    }
}
