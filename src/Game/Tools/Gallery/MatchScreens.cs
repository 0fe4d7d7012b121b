/*
 * Registers four scenes, each with one screen and invented values over a level's picture. The
 * public Register gives the private one a name and a function; that one makes the canvas and then
 * lets the function fill it. Loading and Reconnecting are shown at once, while Search and Regions
 * wait for the Start of a Starter.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Matchmaking;

namespace Quorvane.Zandrove.Tools;

/// <summary>The screens on the way into a match, each as a scene: <c>./run shot "Screen Loading" --out loading.png</c>.</summary>
public static class MatchScreens
{
    public static void Register()
    {
        Register("Loading", canvas =>
        {
            LevelDefinition level = LevelCatalog.All[0];
            LevelLoadingView view = LevelLoadingView.Build(canvas);
            view.SetLevel(level);
            view.SetGameMode(new GameMode(GameModeNames.Defuse, null!, null!));
            view.Show();
            view.SetStatus(LocalizedTerms.Loading.Level.With(level.DisplayName));
            view.SetProgress(0.62f);
        });
        Register("Reconnecting", static canvas => ReconnectDialog.Build(canvas).ShowCountdown(20));
        Register("Search", static canvas =>
        {
            SearchGameDialog view = SearchGameDialog.Build(canvas);
            canvas.Add(new Starter { Begin = _ => ShowSearch(view) });
        });
        Register("Regions", static canvas =>
        {
            RegionSelectDialog dialog = RegionSelectDialog.Build(canvas);
            // Choosing a region is a routine and needs a component to run it, so the Starter
            // passes itself in.
            canvas.Add(new Starter { Begin = starter => starter.StartRoutine(dialog.SelectRegion()) });
        });
    }

    static void ShowSearch(SearchGameDialog view)
    {
        view.Show();
        view.SetRegionText(LocalizedTerms.Regions.Europe);
        view.SetOnlinePlayers(1248);
        view.SetPing(34);
    }

    static void Register(string name, Action<SceneObject> fill) => Scenes.Register($"Screen {name}", _ =>
    {
        // The background is the last level's picture, while Loading names the first level. Both
        // fail if the catalogue is empty.
        SceneObject canvas = new SceneObject("Canvas").With(new Canvas()).With(new RawImage { Texture = LevelCatalog.All[^1].FullScreenImage });
        fill(canvas);
    });

    /// <summary>For screens that can't be shown before their scene stands.</summary>
    sealed class Starter : Component
    {
        public required Action<Starter> Begin { get; init; }

        public override void Start() => Begin(this);
    }
}
