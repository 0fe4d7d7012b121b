using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Menu;

/// <summary>What the screens before the menu share: the game's name, and darkness behind it and behind all that stands below.</summary>
static class TitlePicture
{
    /// <summary>Where everything begins at the left.</summary>
    public const float Margin = 72;

    static readonly Color Dark = Colors.Shade.WithAlpha(0.9f);

    public static void AddTitlePicture(this SceneObject parent)
    {
        const float dark = 0.16f, clear = 0.6f;
        parent.AddImage("Dark", Rectangle.Between(new(0, 0), new(dark, 1)), null, Dark);
        Image fade = parent.AddImage("Fade", Rectangle.Between(new(dark, 0), new(clear, 1)), Shades.Fade, Dark);
        fade.Rectangle.Scale = new(-1, 1);
        var picture = Assets.Load<PictureSprite>("pictures/interface/wordmark.png");
        parent.AddImage("Wordmark", Rectangle.At(Corner.TopLeft, 68, 92, 422, 120), picture);
    }
}
