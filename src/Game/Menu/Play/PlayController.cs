/*
 * Puts the first tab together and shows in it whether a match is being searched. Add builds the
 * parts, Init connects their events, and Update compares in each frame what the matchmaking says
 * with what is visible. The button and the search panel share one corner and take turns there.
 * While the modes are open, everything in home is hidden.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Matchmaking;

namespace Quorvane.Zandrove.Menu;

/// <summary>Where the menu begins: the player, their friends, and the way into a match.</summary>
public sealed partial class PlayController : TabController<PlayController>
{
    SceneObject home = null!;
    PlayButton playButton = null!;
    SearchPanel search = null!;
    GameModeDialog gameModeDialog = null!;

    /// <summary>
    /// Null while there is no main controller, which counts as no search.
    /// </summary>
    static MatchmakingHelper? Matchmaking => MainController.Instance?.Matchmaking;

    public static PlayController Add(SceneObject parent)
    {
        PlayController screen = parent.AddScreen(new PlayController());
        SceneObject home = screen.home = screen.Owner.AddElement("Home", Rectangle.Fill());
        OwnHead.Add(home);
        screen.playButton = PlayButton.Add(home, Rectangle.At(Corner.BottomLeft, Space.MenuLeft, Space.Screen, 320, 92));
        screen.search = SearchPanel.Add(home, Rectangle.At(Corner.BottomLeft, Space.MenuLeft, Space.Screen, 320, 212));
        ShortFriendsView.Add(home);
        PlayTiles.Add(home);
        // Added beside home and not below it: home is turned off while the dialog is visible and
        // would take it along.
        screen.gameModeDialog = GameModeDialog.Add(screen.Owner);
        return screen;
    }

    public override void Init()
    {
        base.Init();
        playButton.Clicked = gameModeDialog.Show;
        search.Canceled = static () => Matchmaking?.Cancel();
        gameModeDialog.Chosen = Search;
        // Hiding the dialog in whatever way brings home back, so ShowStart and OnShow need only
        // hide it.
        gameModeDialog.VisibilityChanged += isChoosing => home.Active = !isChoosing;
    }

    public override void ShowStart() => gameModeDialog.Hide();

    /// <summary>The search goes on whatever is open: this only shows it, in the place of the button that began it.</summary>
    public override void Update(float seconds)
    {
        bool isSearching = Matchmaking is { SearchingSince: not null };
        // Acts only when a search begins or ends. ShowPlace comes last because it reads the new
        // visibility of the panel.
        if (search.IsVisible != isSearching)
        {
            search.SetVisible(isSearching);
            playButton.SetVisible(!isSearching);
            ShowPlace();
        }

        // A search is only found on a Matchmaking that exists, so it is not null here.
        if (isSearching)
            search.Refresh(Matchmaking!);
    }

    protected override void OnShow()
    {
        gameModeDialog.Hide();
        gameModeDialog.ReadAhead();
        ShowPlace();
    }

    protected override void OnHide()
    {
    }

    void ShowPlace() => MenuWorld.Instance?.Show(search.IsVisible ? MenuPlace.Searching : MenuPlace.Play, []);
}
