using Quorvane.Backend;
using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.App.Server;

/// <summary>Says why the game's own server doesn't start. Most players have no console, and their window would close without a word.</summary>
static class ServerFailureDialog
{
    static readonly TimeSpan TimeBetweenLooks = TimeSpan.FromSeconds(0.1);

    /// <param name="server">Its start has failed.</param>
    /// <returns>True to start it once more; false to leave the game.</returns>
    public static async Task<bool> Ask(StartingServer server)
    {
        // A dialog goes with its scene, so the first one must stand.
        while (World.Current.FindComponent<Canvas>() == null)
            await Task.Delay(TimeBetweenLooks, World.Current.Clock);
        var leave = new DialogButton(static () => LocalizedTerms.Account.LeaveGame);
        if (server.Damage is { } damage)
            return await SetAside(damage, leave);
        return await AskToRetry(server.Failure!, leave);
    }

    static async Task<bool> AskToRetry(Exception failure, DialogButton leave)
    {
        var retry = new DialogButton(static () => LocalizedTerms.Common.Retry);
        return await Ask(LocalizedTerms.Errors.ServerFailed, failure.Message, Icons.Globe, retry, leave) == retry;
    }

    /// <summary>Only the player knows whether there is a copy.</summary>
    /// <returns>Whether it was done.</returns>
    static async Task<bool> SetAside(DamagedStoreException damage, DialogButton leave)
    {
        while (true)
        {
            var setAside = new DialogButton(static () => LocalizedTerms.Errors.SetAside);
            if (await Ask(LocalizedTerms.Errors.StoreDamagedTitle, LocalizedTerms.Errors.StoreDamaged.With(damage.File), Icons.Lock, leave, setAside) != setAside)
                return false;
            if (await Ask(LocalizedTerms.Errors.SetAsideTitle, LocalizedTerms.Errors.SetAsideText, Icons.Lock, Dialogs.CancelButton, setAside) != setAside)
                continue;
            try
            {
                damage.SetAside();
                return true;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                // Another program may hold the file.
                if (!await AskToRetry(e, leave))
                    return false;
            }
        }
    }

    static async Task<DialogButton?> Ask(string title, string text, Icon icon, params DialogButton[] answers)
    {
        Dialog dialog = Dialogs.Create(title, text, answers);
        dialog.SetFailure(icon);
        await CoroutineAwaiter.AwaitRoutine(dialog.WaitForResult());
        return dialog.Result;
    }
}
