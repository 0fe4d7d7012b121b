using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Kit;

public static partial class Parts
{
    /// <summary>Darkens the left of the world behind a screen, for the lists that stand there. The soldier at the right stays in the light.</summary>
    /// <param name="solidTo">How far it is fully dark, as a part of the width.</param>
    /// <param name="clearFrom">Where nothing of it is left.</param>
    public static void AddShadeAtLeft(this SceneObject screen, float opacity, float solidTo = 0.52f, float clearFrom = 0.84f)
    {
        Color color = Colors.Shade.WithAlpha(opacity);
        screen.AddImage("Shade", Rectangle.Between(new(0, 0), new(solidTo, 1)), null, color);

        // The picture becomes denser to its right.
        Rectangle fading = Rectangle.Between(new(solidTo, 0), new(clearFrom, 1));
        fading.Scale = new(-1, 1);
        screen.AddImage("Fading shade", fading, Shades.Fade, color);
    }

    /// <summary>Darkens the world towards the upper edge, for the tabs that stand there.</summary>
    public static void AddShadeAbove(this SceneObject screen, float height, float opacity)
    {
        const float widest = 2600;

        // A quarter turn makes the picture denser upwards.
        Rectangle place = new() { AnchorMin = new(0.5f, 1), AnchorMax = new(0.5f, 1), SizeDelta = new(height, widest), Position = new(0, -height / 2), Rotation = 90 };
        screen.AddImage("Shade above", place, Shades.Fade, Colors.Shade.WithAlpha(opacity));
    }
}
