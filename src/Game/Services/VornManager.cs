using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove;

/// <summary>Tells players why the services don't let them on, and what they can do.</summary>
public static class VornManager
{
    /// <summary>Numbers of a newer server, which nobody knows here, show nothing.</summary>
    public static void ShowServerError(int code)
    {
        switch ((ServerErrorCode)code)
        {
            case ServerErrorCode.Banned:
                Show(LocalizedTerms.Account.Banned, World.Current.End);
                break;
            case ServerErrorCode.WrongNameOrPassword:
                Show(LocalizedTerms.Account.SignInFailed, Restart);
                break;
            case ServerErrorCode.GameTooOld:
                Show(LocalizedTerms.Errors.UpdateNeeded, OpenGamePage);
                break;
            case ServerErrorCode.Replaced:
                Show(LocalizedTerms.Account.SignedInElsewhere, Restart);
                break;
        }
    }

    /// <summary>The player wanted an account under a name that the server doesn't give them.</summary>
    public static void ShowNoNewAccount() => Show(LocalizedTerms.Account.NameTaken, Restart);

    public static void ShowConnectionLost() => OfferToReconnect(LocalizedTerms.Errors.ConnectionLost, LocalizedTerms.Errors.ConnectionLostText);

    /// <summary>There has been no connection yet: the address may be wrong.</summary>
    public static void ShowNoServices(string address) => OfferToReconnect(LocalizedTerms.Common.Error, LocalizedTerms.Errors.NoServices.With(address));

    static void OfferToReconnect(string title, string text)
    {
        var reconnect = new DialogButton(static () => LocalizedTerms.Errors.Reconnect);
        Dialogs.Create(title, text, reconnect).ShowWithCallback(static _ => Restart());
    }

    static void Show(string text, Action onClose) => Dialogs.ShowAlert(LocalizedTerms.Common.Error, text, onClose);

    static void OpenGamePage()
    {
        if (VornSettings.Instance.GamePage is { Length: > 0 } page)
            World.Current.Device.OpenAddress(page);
    }

    /// <summary>Logs in again where the player began. A match that still runs is left, and knows itself where to go.</summary>
    static void Restart()
    {
        FoxieVorn? services = FoxieVorn.Instance;
        if (GameManager.HasInstance)
            GameManager.Instance.Leave(finished: false);
        else if (services?.StartScene is { } scene)
            World.Current.Scenes.Load(scene);
        services?.Connect();
    }
}
