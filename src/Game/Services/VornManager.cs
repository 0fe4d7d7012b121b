using Quorvane.Engine;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove;

/// <summary>Tells players why the services don't let them on, and what they can do.</summary>
public static class VornManager
{
    /// <summary>Why the player was sent away, until they have read it.</summary>
    static readonly Slot<Refused> Unread = new();

    /// <summary>The last one that told of a lost line.</summary>
    static readonly Slot<Dialog> ConnectionLost = new();

    /// <summary>The sign-in comes next, and waits behind the dialog. Numbers of a newer server, which nobody knows here, show none.</summary>
    public static void ShowServerError(int code)
    {
        AnalyticsReporter.ReportSignInError(CredentialType.Token);
        SendAway((ServerErrorCode)code switch
        {
            ServerErrorCode.Banned => new Refused(
                LocalizedTerms.Account.BannedTitle, LocalizedTerms.Account.Banned, Icons.Lock, static () => LocalizedTerms.Account.LeaveGame, World.Current.End),
            ServerErrorCode.WrongNameOrPassword => new Refused(
                LocalizedTerms.Account.SignInFailedTitle, LocalizedTerms.Account.SignInFailed, Icons.Key, static () => LocalizedTerms.Common.Retry),
            ServerErrorCode.GameTooOld when VornSettings.Instance.GamePage is { Length: > 0 } page => new Refused(
                LocalizedTerms.Errors.UpdateTitle, LocalizedTerms.Errors.UpdateNeeded, Icons.Refresh, static () => LocalizedTerms.Errors.GetUpdate, () => WebPages.Open(page)),
            ServerErrorCode.GameTooOld => new Refused(
                LocalizedTerms.Errors.UpdateTitle, LocalizedTerms.Errors.UpdateNeeded, Icons.Refresh, static () => LocalizedTerms.Common.Ok),
            ServerErrorCode.Replaced => new Refused(
                LocalizedTerms.Account.SignedInElsewhereTitle, LocalizedTerms.Account.SignedInElsewhere, Icons.Player, static () => LocalizedTerms.Account.SignInAgain),
            _ => null,
        });
    }

    /// <summary>The player wanted an account under a name that the server doesn't give them.</summary>
    public static void ShowNoNewAccount() =>
        SendAway(new Refused(LocalizedTerms.Account.NameTakenTitle, LocalizedTerms.Account.NameTaken, Icons.Key, static () => LocalizedTerms.Common.Retry));

    /// <summary>For the sign-in, once it stands: a dialog goes with its scene.</summary>
    /// <param name="onRead">Not called when there is nothing to tell.</param>
    public static void TellRefusal(Action? onRead = null)
    {
        if (Unread.Value is not { } refused)
            return;
        Dialogs.ShowError(refused.Title, refused.Text, refused.Icon, new DialogButton(refused.Button), () =>
        {
            Unread.Value = null;
            refused.Way?.Invoke();
            onRead?.Invoke();
            if (GameManager.HasInstance)
                GameManager.Instance.Leave(finished: false);
        });
    }

    /// <param name="failure">The kind of the last failure, if it is known.</param>
    public static void ShowConnectionLost(string? failure)
    {
        if (FoxieVorn.Instance is { IsServerClosed: true })
            OfferToReconnect(LocalizedTerms.Errors.ServerClosed, LocalizedTerms.Errors.ServerClosedText, failure).Forget();
        else
            OfferToReconnect(LocalizedTerms.Errors.ConnectionLost, LocalizedTerms.Errors.ConnectionLostText, failure).Forget();
    }

    /// <summary>There has been no connection yet: the address may be wrong.</summary>
    public static void ShowNoServices(string address, string? failure) => OfferToReconnect(LocalizedTerms.Errors.ConnectionLost, LocalizedTerms.Errors.NoServices.With(address), failure).Forget();

    /// <summary>The server has answered: there is nothing left to decide.</summary>
    public static void HideConnectionLost()
    {
        Dialog? dialog = ConnectionLost.Value;
        ConnectionLost.Value = null;
        if (dialog.Exists())
            dialog.Hide();
    }

    /// <summary>Only the player can know whether it was set up anew, or somebody listens in.</summary>
    /// <param name="trust">Lets it in from now on.</param>
    public static void ShowOtherServer(string address, Action trust) => AskWhetherToTrust(address, trust).Forget();

    /// <summary>A question that went with its scene is asked again.</summary>
    static async Task AskWhetherToTrust(string address, Action trust)
    {
        var refuse = new DialogButton(static () => LocalizedTerms.Errors.DontConnect);
        var accept = new DialogButton(static () => LocalizedTerms.Errors.SetUpAnew);
        Dialog dialog = Dialogs.Create(LocalizedTerms.Errors.OtherServerTitle, LocalizedTerms.Errors.OtherServer.With(address), refuse, accept);
        dialog.SetFailure(Icons.Lock);
        await CoroutineAwaiter.AwaitRoutine(dialog.WaitForResult());
        if (dialog.Result == refuse)
        {
            await OpenSignIn();
            return;
        }

        if (dialog.Result == accept)
            trust();
        FoxieVorn.Instance?.Connect();
    }

    /// <summary>
    /// Also out of a match, which has to be left first: its room would keep the player. Nobody is logged in again behind the screen that asks
    /// who they are.
    /// </summary>
    static async Task OpenSignIn()
    {
        if (FoxieVorn.Instance is not { SignInScene: { } scene } services)
            return;
        await services.EndLine();
        if (GameManager.HasInstance)
            await GameManager.Instance.LeaveAsync(finished: false, error: null);
        World.Current.Scenes.Load(scene);
    }

    /// <summary>
    /// Whatever is open stays, and the game goes on trying behind the dialog. Who would rather play as somebody else, or elsewhere, finds the
    /// sign-in. A match that was found meanwhile takes the question with the menu: then it is asked again when that matters.
    /// </summary>
    static async Task OfferToReconnect(string title, string text, string? failure)
    {
        AnalyticsReporter.ReportServicesError(failure);
        var reconnect = new DialogButton(static () => LocalizedTerms.Errors.Reconnect);
        var signIn = new DialogButton(static () => LocalizedTerms.Account.SignIn);
        Dialog dialog = Dialogs.Create(title, text, FoxieVorn.Instance?.SignInScene == null ? [reconnect] : [reconnect, signIn]);
        dialog.SetFailure(Icons.Globe);
        ConnectionLost.Value = dialog;
        await CoroutineAwaiter.AwaitRoutine(dialog.WaitForResult());
        if (dialog.Result == signIn)
            await OpenSignIn();
        else if (dialog.Result == reconnect || (ConnectionLost.Value == dialog && FoxieVorn.Instance is { IsSignedOut: false }))
            FoxieVorn.Instance?.Connect();
    }

    /// <summary>A match goes on behind the dialog as long as it can. Otherwise the sign-in tells.</summary>
    static void SendAway(Refused? refused)
    {
        Unread.Value = refused;
        if (!GameManager.IsInMatch && FoxieVorn.Instance?.SignInScene is { } scene)
            World.Current.Scenes.Load(scene);
        else
            TellRefusal();
    }

    /// <param name="Way">What the button does, beside leading to the sign-in.</param>
    sealed record Refused(string Title, string Text, Icon Icon, Func<string> Button, Action? Way = null);
}
