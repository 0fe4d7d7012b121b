using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Settings.Controls;

/// <summary>A moment of a fight beside the settings, with the crosshair on an enemy. In a match the match itself is there.</summary>
sealed class SightPreview : View
{
    public const string Picture = "pictures/interface/sight_preview.jpg";

    const float Left = 932;

    /// <summary>There is room for it from so many units of width on.</summary>
    const float LeastWidth = 1200;

    const float PictureWidth = 1280;
    const float PictureHeight = 720;

    Rectangle window = null!;
    CanvasGroup group = null!;

    /// <summary>Null where it is not shown.</summary>
    public CrosshairImage Crosshair { get; private set; } = null!;

    public static SightPreview Add(SceneObject parent)
    {
        SceneObject root = parent.AddElement("Preview", Rectangle.Fill(new Edges(Left, 0, 0, 0)));
        root.Add(new Image { Color = Color.Black });
        root.Add(new Mask());
        root.AddElement("Fight", Rectangle.At(Corner.Center, 0, 0, PictureWidth, PictureHeight))
            .Add(new RawImage { Texture = Assets.Load<PictureSprite>(Picture).Texture, TakesPointer = false });
        CrosshairImage crosshair = root.AddElement("Crosshair", Rectangle.At(Corner.Center, 0, 0, 2, 2)).Add(new CrosshairImage { TakesPointer = false });
        return root.Add(new SightPreview { window = parent.Get<Rectangle>()!, group = root.Add(new CanvasGroup()), Crosshair = crosshair });
    }

    /// <summary>The window may become wider again.</summary>
    public override void Update(float seconds) => group.IsHidden = window.Size.X < LeastWidth;
}
