using System.Runtime.InteropServices;
using Quorvane.Engine;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Menu;

/// <summary>
/// The world behind the menu: a roof at dusk, where the player's own soldier stands with the weapon that they wear. Until it has loaded, its
/// picture stands there.
/// </summary>
public sealed class MenuWorld : Component
{
    const float CanvasHeight = 720;

    /// <summary>After so long the shadows of those who stand there hardly move any more.</summary>
    const float SettlingSeconds = 1;

    /// <summary>Below this width of a canvas there is no room for five people side by side.</summary>
    const float NarrowWidth = 1200;

    static readonly SharedComponent<MenuWorld> Shared = new();

    readonly Dictionary<string, MenuWorldData> places = MenuWorldData.Load();
    readonly List<MenuSoldier> wanted = [];
    readonly List<MenuPerson> people = [];
    MenuPlace place;
    MenuPlace? aside;
    Camera view = null!;
    bool isNarrow;
    bool isLoaded;
    float settled;

    /// <summary>Null in a match, and in a screen that is shown alone.</summary>
    public static MenuWorld? Instance => Shared.Current;

    public required GlidingCamera Camera { get; init; }

    public required MenuBackdrop Backdrop { get; init; }

    /// <summary>From where it is looked at now.</summary>
    public MenuPlace Place => aside ?? place;

    /// <summary>Who was asked to stand there. Empty for those whom the place's data name.</summary>
    public ReadOnlySpan<MenuSoldier> People => aside == null ? CollectionsMarshal.AsSpan(wanted) : [];

    /// <summary>The world itself is there, and no longer its picture.</summary>
    public bool IsSeen => isLoaded && !Backdrop.HidesWorld;

    bool IsNarrow => World.Drawing.Width * CanvasHeight < NarrowWidth * World.Drawing.Height;

    public static MenuWorld Add()
    {
        GlidingCamera camera = new SceneObject("Eyes").With(new Camera()).Add(new GlidingCamera());
        return camera.Owner.Add(new MenuWorld { Camera = camera, Backdrop = MenuBackdrop.Add() });
    }

    public override void OnCreated()
    {
        Shared.Store(this);
        view = Require<Camera>();
        view.Enabled = false;
        InventoryManager.Instance.ItemsChanged.Add(ShowPeople);
        Show(FoxieVorn.Instance is { Profile.IsLoaded: true } ? MenuPlace.Play : MenuPlace.SignIn, []);   // who comes out of a match is where they will be
    }

    public override void Start() => Load().Forget();

    /// <summary>The camera glides there. With nobody in <paramref name="people"/> those stand there whom the place's data name, the player first.</summary>
    public void Show(MenuPlace place, ReadOnlySpan<MenuSoldier> people)
    {
        this.place = place;
        wanted.Clear();
        wanted.AddRange(people);
        Look();
    }

    /// <summary>For a screen over the open place that shows the world beside it: only the player's own soldier is there meanwhile. Null leads back.</summary>
    public void LookAside(MenuPlace? place)
    {
        if (aside == place)
            return;
        aside = place;
        Look();
    }

    void Look()
    {
        isNarrow = IsNarrow;
        MenuWorldData wish = FindView();
        Backdrop.Show(NameOfView());
        Camera.GlideTo(wish.Eye, wish.Target, wish.FieldOfView, jumps: !isLoaded);
        ShowPeople();
    }

    /// <summary>A soldier alone, where the player's own stands on Play. Null until the world stands, and in frames that nobody sees.</summary>
    public Texture? TakePortrait(MenuSoldier soldier, int width, int height) => isLoaded && World.Drawing.IsShown ? Portrait.Take(places["play"], soldier, width, height) : null;

    /// <summary>For the menu after the match that begins now: nobody misses their soldier until its world is there.</summary>
    public void KeepPicture()
    {
        if (isLoaded && World.Drawing.IsShown)
            MenuBackdrop.KeepFirstView(Portrait.TakeInPlace(places["play"], MenuSoldier.Own, World.Drawing.Width, World.Drawing.Height));
    }

    /// <summary>Somebody may draw the window wider.</summary>
    public override void Update(float seconds)
    {
        if (isNarrow != IsNarrow)
            Look();
        settled += seconds;
        view.KeepsSurroundings = isLoaded && Camera.IsResting && settled > SettlingSeconds;
    }

    public override void OnDestroyed()
    {
        if (InventoryManager.IsCreated)
            InventoryManager.Instance.ItemsChanged.Remove(ShowPeople);
        Shared.Forget(this);
    }

    string NameOfView() => Place switch
    {
        MenuPlace.Searching => "searching",
        MenuPlace.Inventory => "inventory",
        MenuPlace.SignIn => isNarrow ? "signInNarrow" : "signIn",
        MenuPlace.Lobby => isNarrow ? "lobbyNarrow" : "lobby",
        _ => "play",
    };

    MenuWorldData FindView() => places[NameOfView()];

    async Task Load()
    {
        string level = FindView().Level;
        MenuSoldier[] first = MainController.Instance.Exists() ? [OwnLook.Find()] : FindPeople();
        await World.Background.Run(() =>
        {
            Assets.Load<BakedLevel>($"levels/{level}/level.json");
            foreach (MenuSoldier soldier in first)
                StandingSoldier.Read(soldier);
        });
        if (MainController.Instance.Exists())
            await MainController.WhenReady();   // nobody waits for the world: its picture stands there, and Play can be pressed
        if (!this.Exists())
            return;
        LevelObjects.BuildSight(level);
        view.Enabled = true;
        isLoaded = true;
        ShowPeople();
        Backdrop.HideWhenWorldIsSeen();
    }

    void ShowPeople()
    {
        settled = 0;
        if (!isLoaded)
            return;
        MenuPersonData[] spots = FindView().People;
        MenuSoldier[] looks = FindPeople();
        while (people.Count < spots.Length)
            people.Add(new MenuPerson());
        for (int i = 0; i < people.Count; i++)
        {
            if (i < looks.Length)
                people[i].Stand(spots[i], looks[i]);
            else
                people[i].Leave();
        }
    }

    /// <summary>Who stands in the first places of the view, with nothing left open.</summary>
    MenuSoldier[] FindPeople()
    {
        MenuPersonData[] spots = FindView().People;
        ReadOnlySpan<MenuSoldier> looks = People;
        var found = new MenuSoldier[looks.Length > 0 ? Math.Min(looks.Length, spots.Length) : spots.Length];
        for (int i = 0; i < found.Length; i++)
            found[i] = (looks.Length > 0 ? looks[i] : i == 0 && place != MenuPlace.SignIn ? MenuSoldier.Own : default).At(spots[i]);
        return found;
    }
}
