/*
 * Registers the gallery pages of the group "Start". Most go through Add, which builds the welcome
 * scene over invented services and leaves the page's message to a component, so that it is told
 * when that component starts and not while the scene is being built. "Starting" builds its own
 * small world instead, with nothing but the menus and a splash screen.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Tools;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.MenuGallery;

/// <summary>What is seen before the menu, and what may keep players out of it.</summary>
static class StartPages
{
    const string Group = "Start";

    public static void Register()
    {
        Add("Sign in", static () => { });
        Add("Locked", static () => VornManager.ShowServerError((int)ServerErrorCode.Banned));
        Add("New version", static () => VornManager.ShowServerError((int)ServerErrorCode.GameTooOld));
        Add("Played elsewhere", static () => VornManager.ShowServerError((int)ServerErrorCode.Replaced));
        Add("Wrong password", static () => VornManager.ShowServerError((int)ServerErrorCode.WrongNameOrPassword));
        Add("Name taken", VornManager.ShowNoNewAccount);
        Add("Connection lost", static () => VornManager.ShowConnectionLost(null));
        // Needs neither services nor a profile, so it bypasses Add; the progress stands still at
        // 0.68.
        GalleryPages.Register(Group, "Starting", static () =>
        {
            MenuWorld.Add();
            MenuPage.AddMenus("Starting");
            SceneObject canvas = new SceneObject("Start").With(new Canvas { Order = CanvasOrder.FullScreen });
            SplashScreen.Add(canvas).ShowProgress(LocalizedTerms.Loading.Profile, 0.68f);
        });
    }

    /// <summary>
    /// The services come first, so that they are in place when the welcome scene is built.
    /// </summary>
    static void Add(string name, Action tell) => GalleryPages.Register(Group, name, () =>
    {
        InventedServices.For(InventedProfile.Make());
        WelcomeScene.Build();
        MenuPage.AddMenus(name);
        new SceneObject("Page").Add(new Message { Tell = tell });
    });

    /// <summary>Comes once the sign-in stands.</summary>
    sealed class Message : Component
    {
        public required Action Tell { get; init; }

        public override void Start() => Tell();
    }
}
