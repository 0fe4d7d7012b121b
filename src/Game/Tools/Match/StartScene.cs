using Quorvane.Engine;
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Tools;

/// <summary>A button that leads into a match with others, until there are menus. Matches come back to it.</summary>
public static class StartScene
{
    public const string Name = "Start";

    const string Level = "square";

    /// <summary>Why the last match ended, if the player must hear of it.</summary>
    static readonly Slot<string> LastError = new();

    public static void Register() => Scenes.Register(Name, _ => Build());

    static void Build()
    {
        MatchFiles.ReadAhead([LevelCatalog.Get(Level)]);
        SceneObject canvas = new SceneObject("Canvas").With(new Canvas());
        canvas.Add(new Image { Color = Colors.Night });
        canvas.AddElement("Picture", Rectangle.Fill()).Add(new RawImage { Texture = LevelCatalog.All.RandomElement()!.FullScreenImage, TakesPointer = false });
        Image shade = canvas.AddImage("Shade", Rectangle.Fill(), Assets.Load<PictureSprite>("pictures/interface/fade.png"), Colors.Night.WithAlpha(0.85f));
        shade.Rectangle.Scale = new(-1, 1);

        var helper = new MatchmakingHelper { RegionSelectDialog = RegionSelectDialog.Build(canvas), SearchGameView = SearchGameDialog.Build(canvas) };
        SceneObject column = canvas.AddElement("Column", Rectangle.At(Corner.Left, 72, 0, 336, 0));
        column.Get<Rectangle>()!.FitHeight = true;
        column.Add(new VerticalLayout { Spacing = Space.Medium });
        column.AddText("Title", Rectangle.FittedHeight(), "Zandrove", TextStyles.Display);
        column.AddButton("Start", Rectangle.Sized(0, 52), static () => LocalizedTerms.Play.Start, ButtonLook.Primary, Icons.Play).Clicked += () => Play(helper).Forget();
        canvas.Add(helper);
        canvas.Add(new ErrorNotice());
    }

    static async Task Play(MatchmakingHelper helper)
    {
        if (Matchmaker.IsRunning)
            return;
        Friend? own = FoxieVorn.Instance?.GetOwnPlayer();
        try
        {
            await helper.Search(new SearchGameOptions(GameModeResources.Load(GameModeNames.Deathmatch))
            {
                Levels = [LevelCatalog.Get(Level)],
                UserId = own?.Id ?? "",
                PlayerName = own?.Name ?? "",
                SkipPlayerWait = true,
            });
            GameManager.LoadMatch(await PlayerIdentity.LoadOwn(), GoBack);
        }
        catch (Exception e)
        {
            ServiceErrorPresenter.Show(e);
        }
    }

    /// <summary>Leads back here from a match; says why if there is an error.</summary>
    public static void GoBack(bool finished, string? error)
    {
        LastError.Value = error;
        World.Current.Scenes.Load(Name);
    }

    sealed class ErrorNotice : Component
    {
        public override void Start()
        {
            if (LastError.Value is { } error)
                Dialogs.ShowAlert(LocalizedTerms.Common.Error, error);
            LastError.Value = null;
        }
    }
}
