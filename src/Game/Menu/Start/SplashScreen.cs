using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Menu;

/// <summary>Covers the menu until it stands, and says what it waits for.</summary>
public sealed class SplashScreen : View
{
    const float ShadeHeight = 200;
    const float WidestWindow = 4000;

    /// <summary>Which share of its way the bar goes in a second.</summary>
    const float Haste = 6;

    Text progressText = null!;
    Image bar = null!;
    float share;

    public static SplashScreen Add(SceneObject parent)
    {
        SceneObject screen = parent.AddElement("Splash", Rectangle.Fill());
        screen.Add(new Image { Color = Color.Clear });   // nobody clicks what is below
        screen.AddTitlePicture();
        screen.AddShadeBelow(ShadeHeight, WidestWindow, Colors.Shade.WithAlpha(0.8f));
        Text text = screen.AddText("Progress", Rectangle.At(Corner.BottomLeft, TitlePicture.Margin, 80, 900, 24), "", TextStyles.Row);
        Image way = screen.AddImage("Way", Rectangle.Along(Side.Bottom, 6, 64, TitlePicture.Margin), RoundedShape.Pill, Colors.Chosen);
        Image bar = way.Owner.AddImage("Done", Rectangle.Fill(), RoundedShape.Pill, Colors.Accent);
        bar.Fill = FillMode.FromLeft;
        bar.FillAmount = 0;
        return screen.Add(new SplashScreen { progressText = text, bar = bar });
    }

    /// <param name="reached">How much has been done by now, up to 1.</param>
    public void ShowProgress(string caption, float reached)
    {
        progressText.Value = caption;
        share = reached;
    }

    public override void Update(float seconds) => bar.FillAmount += (share - bar.FillAmount) * Math.Min(1, Haste * seconds);
}
