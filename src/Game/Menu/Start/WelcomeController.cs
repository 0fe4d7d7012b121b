using Quorvane.Engine;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Menu;

/// <summary>The root of the sign-in. Only those see it who have signed out or were refused: all others are let in by themselves.</summary>
public sealed class WelcomeController : Component
{
    public required LoginDialog LoginDialog { get; init; }

    public override void Start()
    {
        MenuWorld.Instance?.Show(MenuPlace.SignIn, []);
        MatchExit.Take();   // whoever comes next has not played that match
        VornManager.TellRefusal(onRead: LoginDialog.Focus);
        if (FoxieVorn.Instance is { HasLostPassword: true })
            Dialogs.ShowError(LocalizedTerms.Account.PasswordLostTitle, LocalizedTerms.Account.PasswordLost, Icons.Key, onClose: LoginDialog.Focus);
    }

    /// <summary>The menu waits for the log-in, and says how it goes. A refusal leads back here.</summary>
    public async Task LoadMainScene(Func<FoxieVorn, Task> signIn)
    {
        ArgumentNullException.ThrowIfNull(signIn);
        if (FoxieVorn.Instance is { } services)
            await signIn(services);
        if (this.Exists())
            World.Scenes.Load(SceneNames.Main);
    }
}
