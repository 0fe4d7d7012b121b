using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Settings.Video;

namespace Quorvane.Zandrove.Tools;

/// <summary>For whoever names a match when they start the game: it leads there without the menu, and matches come back to it.</summary>
public static class StartScene
{
    public const string Name = "Start";

    public static void Register() => Scenes.Register(Name, static _ => Build(Name, GameModeNames.Deathmatch, LevelCatalog.Get("square")));

    /// <param name="scene">The name under which this scene is registered.</param>
    /// <param name="level">Null for any level of the mode.</param>
    /// <param name="startsAtOnce">The first match begins without the button.</param>
    /// <param name="isSimulated">Nobody sits before the screen: the player takes a side without being asked.</param>
    public static void Build(string scene, string mode, LevelDefinition? level, bool startsAtOnce = false, bool isSimulated = false)
    {
        VideoSettingsStore.Instance.RestoreNativeResolution();   // the last match may have been drawn coarser
        MatchFiles.ReadAhead(level == null ? [] : [level]);
        TeamSelectView.ReadPicturesAhead();
        SceneObject canvas = new SceneObject("Canvas").With(new Canvas());
        canvas.Add(new Image { Color = Colors.Night });
        canvas.AddElement("Picture", Rectangle.Fill()).Add(new RawImage { Texture = (level ?? LevelCatalog.RandomForMode(mode)).FullScreenImage, TakesPointer = false });
        Image shade = canvas.AddImage("Shade", Rectangle.Fill(), Shades.Fade, Colors.Night.WithAlpha(0.85f));
        shade.Rectangle.Scale = new(-1, 1);

        var helper = new MatchmakingHelper
        {
            RegionSelectDialog = RegionSelectDialog.Build(canvas),
            SearchGameView = SearchGameDialog.Build(canvas),
            FirstRegion = startsAtOnce ? RegionCatalog.Regions[0] : null,
        };
        var testing = new GameTesting
        {
            Matchmaking = helper,
            GameMode = mode,
            Level = level,
            AutoTeam = isSimulated,
            ConnectsToServices = scene == Name,
            Exit = MatchEntry.BackTo(scene),
        };
        SceneObject column = canvas.AddElement("Column", Rectangle.At(Corner.Left, 72, 0, 336, 0));
        column.Get<Rectangle>()!.FitHeight = true;
        column.Add(new VerticalLayout { Spacing = Space.Medium });
        column.AddText("Title", Rectangle.FittedHeight(), "Zandrove", TextStyles.Display);
        column.AddButton("Start", Rectangle.Sized(0, 52), static () => LocalizedTerms.Play.Start, ButtonLook.Primary, Icons.Play).Clicked += () => testing.StartGame().Forget();
        Text waiting = canvas.AddText("Waiting", Rectangle.At(Corner.BottomLeft, 72, 72, 600, 24), static () => LocalizedTerms.Loading.Connecting, TextStyles.Body);
        canvas.With(helper).With(testing).Add(new Beginning { Testing = testing, StartsAtOnce = startsAtOnce, Menu = column, Waiting = waiting });
    }

    /// <summary>Who has lost a match goes on in another.</summary>
    sealed class Beginning : Component
    {
        public required GameTesting Testing { get; init; }

        public required bool StartsAtOnce { get; init; }

        public required SceneObject Menu { get; init; }

        public required Text Waiting { get; init; }

        public override void Start()
        {
            MatchExit? last = MatchExit.Take();
            last?.Tell();
            if (last?.IsLost ?? StartsAtOnce)
                StartAtOnce().Forget();
        }

        public override void Update(float seconds) => Waiting.Enabled = Testing.Matchmaking.IsLoggingIn;

        /// <summary>The button is for those who must try again.</summary>
        async Task StartAtOnce()
        {
            Menu.Active = false;
            if (!await Testing.StartGame())
                Menu.Active = true;
        }
    }
}
