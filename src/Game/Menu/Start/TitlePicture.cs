using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Menu;

/// <summary>What the screens before the menu share: the game's name, and darkness behind it and behind all that stands below.</summary>
static class TitlePicture
{
    /// <summary>Where everything begins at the left.</summary>
    public const float Margin = 72;

    public static void AddTitlePicture(this SceneObject parent)
    {
        parent.AddShadeAtLeft(0.9f, 0.16f, 0.6f);
        var picture = Assets.Load<PictureSprite>("pictures/interface/wordmark.png");
        parent.AddImage("Wordmark", Rectangle.At(Corner.TopLeft, 68, 92, 422, 120), picture);
    }
}
