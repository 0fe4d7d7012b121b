/*
 * Draws the loading screen of a match but does no loading itself: GameManager.Load pushes the
 * level, mode, status and progress into it. Build makes the whole tree of scene objects, inactive
 * at first, and fills the fields before it adds the view, so the setters can write to them without
 * null checks. Level, mode and status are set before Show; progress has to come after it, because
 * Show empties the bar. From then on Update decides in each frame whether the small preview still
 * stands in for the large picture.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match.Level;

namespace Quorvane.Zandrove.Match;

/// <summary>Shows where the match will be, and how far it is. Escape leaves, if the player says so.</summary>
public sealed class LevelLoadingView : View, IBackHandler
{
    const float Margin = 72;

    static readonly TextStyle NameStyle = new(72, FontWeight.Bold, 1.17f, -0.03f);

    /// <summary>The same picture, small: it is read within a moment, and stands there until the large one is.</summary>
    RawImage softImage = null!;

    RawImage levelImage = null!;
    RawImage levelSchemaImage = null!;
    Text levelNameText = null!;
    Image gameModeImage = null!;
    Text gameModeText = null!;
    Text gameModeDescriptionText = null!;
    Text loadingText = null!;
    /// <summary>
    /// Filled as a share of its track: with 0.8 of the bar given to the level's scene, a scene that
    /// is half loaded gives 0.5 * 0.8 = 0.4.
    /// </summary>
    Image progressBar = null!;

    public void SetLevel(LevelDefinition level)
    {
        levelNameText.Value = level.DisplayName;
        levelSchemaImage.Texture = level.Schema.Texture;
        // Asked for before the large picture, because it has to be there first to stand in for it.
        softImage.Texture = level.PreviewImage.Texture;
        softImage.Texture.ReadAhead();
        levelImage.Texture = level.FullScreenImage;
        levelImage.Texture.ReadAhead();
        levelSchemaImage.Texture.ReadAhead();
    }

    public void SetGameMode(GameMode mode)
    {
        // Null for a mode without an emblem file: the icon's object is then switched off, and a
        // later mode that has one switches it on again.
        var icon = Assets.LoadIfExists<PictureSprite>(GameMode.EmblemPathOf(mode.Name));
        icon?.Texture.ReadAhead();
        gameModeImage.Sprite = icon;
        gameModeImage.Owner.Active = icon != null;
        gameModeText.Value = mode.LocalizedName;
        gameModeDescriptionText.Value = mode.LocalizedDescription;
    }

    public void SetStatus(string text) => loadingText.Value = text;

    /// <param name="progress">From 0 to 1.</param>
    public void SetProgress(float progress) => progressBar.FillAmount = progress;

    public override void Show()
    {
        base.Show();
        // The bar keeps its last fill, which is 1 after a load that went through.
        SetProgress(0);
    }

    public override void Update(float seconds)
    {
        // Without a large picture the pattern fails on null, so the small one is hidden then, too.
        softImage.Owner.Active = levelImage.Texture is { } picture && !World.Drawing.IsReady(picture);
        softImage.CutToFit();
        levelImage.CutToFit();
    }

    void IBackHandler.OnBack() => GameManager.Instance.RequestLeave();

    internal static LevelLoadingView Build(SceneObject canvas)
    {
        SceneObject screen = new SceneObject("Loading", canvas, active: false).With(Rectangle.Fill());
        screen.Add(new Image { Color = Colors.Night });
        var view = new LevelLoadingView
        {
            softImage = screen.AddElement("Preview", Rectangle.Fill()).Add(new RawImage { TakesPointer = false }),
            levelImage = screen.AddElement("Level", Rectangle.Fill()).Add(new RawImage { TakesPointer = false }),
        };
        AddShades(screen);

        // The left column is placed by hand, from the top: the map ends at 64 + 300 = 364, the
        // name runs from 388 to 472, and the mode begins at 484. Whoever changes one height must
        // move what is below it.
        SceneObject map = screen.AddElement("Map", Rectangle.At(Corner.TopLeft, Margin, 64, 300, 300));
        map.Add(new Mask { Radius = Shapes.PanelRadius });
        map.Add(new Image { Color = Colors.Night, TakesPointer = false });
        view.levelSchemaImage = map.AddElement("Picture", Rectangle.Fill()).Add(new RawImage { TakesPointer = false });
        view.levelNameText = screen.AddText("Name", Rectangle.At(Corner.TopLeft, Margin - 2, 388, 900, 84), "", NameStyle);

        SceneObject mode = screen.AddElement("Mode", Rectangle.At(Corner.TopLeft, Margin, 484, 560, 72));
        mode.Add(new HorizontalLayout { Spacing = Space.Large, Alignment = Corner.Left, Stretch = false });
        view.gameModeImage = mode.AddImage("Icon", Rectangle.Sized(56, 56));
        SceneObject words = mode.AddElement("Words", Rectangle.FittedHeight(480));
        words.Add(new VerticalLayout());
        view.gameModeText = words.AddText("Title", Rectangle.FittedHeight(), "", TextStyles.Heading);
        view.gameModeDescriptionText = words.AddText("Text", Rectangle.FittedHeight(), "", TextStyles.Body, Colors.TextSoft);
        view.gameModeDescriptionText.Wrap = true;

        view.loadingText = screen.AddText("Status", Rectangle.At(Corner.BottomLeft, Margin, 80, 900, 21), "", TextStyles.Strong, Colors.TextSoft);
        Image way = screen.AddImage("Way", Rectangle.Along(Side.Bottom, 6, 64, Margin), RoundedShape.Pill, Colors.Chosen);
        view.progressBar = way.Owner.AddImage("Done", Rectangle.Fill(), RoundedShape.Pill, Colors.Accent);
        view.progressBar.Fill = FillMode.FromLeft;
        return screen.Add(view);
    }

    /// <summary>Dark on the left and below, where the words are, in windows of every shape.</summary>
    static void AddShades(SceneObject screen)
    {
        const float dark = 256, fading = 832, height = 220, longest = 4000;
        Sprite fade = Shades.Fade;
        screen.AddImage("Dark", Rectangle.Along(Side.Left, dark), null, Colors.Night.WithAlpha(0.9f));
        // Begins where the plain dark strip ends: the pivot is the centre, so the offset is 256 +
        // 832 / 2 = 672 and the fade covers 256 to 1088. The centred pivot also lets the negative
        // scale mirror it in place.
        Rectangle beside = Rectangle.Along(Side.Left, fading, dark + (fading / 2));
        beside.Pivot = new(0.5f);
        beside.Scale = new(-1, 1);
        screen.AddImage("Beside", beside, fade, Colors.Night.WithAlpha(0.9f));

        // Laid out upright, 220 wide and 4000 high, then turned by a quarter about its centre: it
        // becomes 4000 wide and 220 high. With the centre 110 above the edge, it covers the lowest
        // 220.
        Rectangle below = Rectangle.At(Corner.Bottom, 0, height / 2, height, longest);
        below.Pivot = new(0.5f);
        below.Rotation = -90;
        screen.AddImage("Below", below, fade, Colors.Night.WithAlpha(0.85f));
    }
}
