/*
 * Lays a half-transparent dark image over the whole parent, with one line of text near the lower
 * left corner that stays empty until ShowProgress first replaces it.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Menu;

/// <summary>Covers the menu until it stands, and says what it waits for.</summary>
public sealed class SplashScreen : View
{
    Text progress = null!;

    public static SplashScreen Add(SceneObject parent)
    {
        SceneObject screen = parent.AddElement("Splash", Rectangle.Fill());
        screen.Add(new Image { Color = Colors.Night.WithAlpha(0.6f) });
        Text text = screen.AddText("Progress", Rectangle.At(Corner.BottomLeft, 72, 72, 600, 24), "", TextStyles.Strong);
        return screen.Add(new SplashScreen { progress = text });
    }

    public void ShowProgress(string caption) => progress.Value = caption;

}
