using Quorvane.Engine;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Settings;

namespace Quorvane.Zandrove.Menu;

/// <summary>The root of the menu: which place is open, what lies over it, and what may come in between.</summary>
public sealed partial class MainController : Component, IBackHandler
{
    static readonly SharedComponent<MainController> Shared = new();

    /// <summary>Begins anew when a menu goes, not when the next one comes: whoever leaves a match asks in between.</summary>
    static readonly Slot<TaskCompletionSource> Standing = new(static () => new TaskCompletionSource());

    /// <summary>Null in a match.</summary>
    public static MainController? Instance => Shared.Current;

    /// <summary>Holds messages and settings.</summary>
    public required SceneObject Overlays { get; init; }

    /// <summary>Holds what is seen without the menu.</summary>
    public required SceneObject FullScreen { get; init; }

    public required Sidebar Sidebar { get; init; }

    public required SplashScreen Splash { get; init; }

    /// <summary>The only one in the menu: a search goes on whatever is open.</summary>
    public MatchmakingHelper Matchmaking { get; private set; } = null!;

    /// <summary>No dialog lies open, nobody types and no case rolls: something may open by itself.</summary>
    public bool MayInterrupt =>
        World.Canvases.FocusedField == null && OpenCaseController.Instance is not { IsRolling: true }
        && World.FindComponents<Dialog>().Count == 0 && World.FindComponents<BaseDialog>().Count == 0;

    /// <summary>Ends when the menu stands, or the next one does: for whoever comes out of a match.</summary>
    public static Task WhenReady() => Standing.Value!.Task;

    public override void OnCreated()
    {
        Shared.Store(this);
        Matchmaking = Owner.Add(new MatchmakingHelper { RegionSelectDialog = RegionSelectDialog.Build(FullScreen) });
        Sidebar.PlaceClicked = place => OpenClicked(place).Forget();
    }

    public override void Start()
    {
        // A match has left 200 MB. Simulated players share what is read, and would all read it again.
        World.Drawing.ForgetUnseen();
        if (World.Drawing.IsShown)
        {
            Assets.ForgetLarge();
            LevelWays.ForgetGoals();
        }

        StartRoutine(InFewFrames(StartUp()));
    }

    /// <summary>
    /// Opens one of the seven places. What lies open is asked first, and may ask the player: what covers the whole menu, messages or settings
    /// over the place, then the place itself.
    /// </summary>
    /// <returns>False when the player stays where they are.</returns>
    public async Task<bool> Open(ITab place)
    {
        ArgumentNullException.ThrowIfNull(place);
        List<ITab> covering = FullScreen.GetAllBelow<ITab>();
        if (Sidebar.Above is { } above)
            covering.Add(above);
        foreach (ITab screen in covering)
        {
            if (!await MayLeave(screen))
                return false;
            screen.Close();
        }

        return await Sidebar.Select(place);
    }

    public override void Update(float seconds)
    {
        Sidebar.ShowSearch(Matchmaking);
        if (Notice.IsVisible)
            Notice.StandBelowTabs((Sidebar.Above ?? Sidebar.Current) is { HasTabsAtTop: true });
    }

    public override void OnDestroyed()
    {
        StopListening();
        if (Standing.Value!.Task.IsCompleted)
            Standing.Value = new TaskCompletionSource();
        Shared.Forget(this);
    }

    /// <summary>Asks first. The window closes as if the player had closed it themselves.</summary>
    public static void AskToQuit()
    {
        var quit = new DialogButton(static () => LocalizedTerms.Menu.Quit);
        Dialogs.CreateConfirm(LocalizedTerms.Menu.QuitTitle, LocalizedTerms.Menu.QuitText, quit).ShowWithCallback(static answer =>
        {
            if (answer != Dialogs.CancelButton)
                World.Current.End();
        });
    }

    /// <summary>Nothing that lies open wants Escape: it leads from every place to Play, and from there out of the game.</summary>
    void IBackHandler.OnBack()
    {
        if (PlayController.Instance is not { } play || Sidebar.Current == null)
            return;
        if (Sidebar.Current == play)
            AskToQuit();
        else
            Open(play).Forget();
    }

    /// <summary>A second click on a place leads to its beginning, and one on messages or settings back to the place.</summary>
    async Task OpenClicked(ITab place)
    {
        if (place == Sidebar.Above)
        {
            if (await MayLeave(place))
                place.Close();
            return;
        }

        bool isSeen = place == Sidebar.Current && Sidebar.Above == null;
        if (await Open(place) && isSeen)
            place.ShowStart();
    }

    static Task<bool> MayLeave(ITab place)
    {
        var answered = new TaskCompletionSource<bool>();
        place.RequestLeave(mayLeave => answered.TrySetResult(mayLeave));
        return answered.Task;
    }

    /// <summary>Settings show the world beside them, so the place hides meanwhile; behind messages it stays in sight.</summary>
    void ShowWhatLiesAbove()
    {
        Sidebar.Above = SettingsController.Instance is { IsOpen: true } settings ? settings
            : MessagesController.Instance is { IsOpen: true } messages ? messages
            : null;
        Require<Canvas>().Enabled = Sidebar.Above is not SettingsController;
        MenuWorld.Instance?.LookAside(Sidebar.Above is SettingsController ? MenuPlace.Inventory : null);
    }

    /// <summary>Something that is seen alone opened or closed. Canvases are switched and not their objects, or routines there would end.</summary>
    void ShowMenuUnless(bool isAlone)
    {
        Sidebar.Owner.Parent!.Require<Canvas>().Enabled = Overlays.Require<Canvas>().Enabled = !isAlone;
        Require<Canvas>().Enabled = !isAlone && Sidebar.Above is not SettingsController;
    }
}
