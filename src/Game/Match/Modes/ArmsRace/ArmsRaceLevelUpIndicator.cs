using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// The player has won a weapon. It stands for a moment below the names of those who shoot from ahead, and is small: the next enemy comes soon. The count
/// stands in the line of the race.
/// </summary>
public sealed class ArmsRaceLevelUpIndicator : PassingView
{
    /// <summary>From the screen's top to the banner's lower edge.</summary>
    public const float Bottom = Top + Height;

    const float Top = 104, Height = 36;

    Pulse banner = null!;
    Text text = null!;

    protected override float Stay => 1.5f;

    protected override Vector2 Entrance => default;

    public static ArmsRaceLevelUpIndicator Add(SceneObject canvas)
    {
        SceneObject place = canvas.AddPlate("Weapon won", Rectangle.At(Corner.Top, 0, Top, 0, Height), Colors.Accent, new Edges(10, 0, 14, 0), Space.Small);
        place.AddImage("Icon", Rectangle.Sized(22, 22), Icons.Jump, Colors.OnAccent);
        Text text = place.AddText("Text", Rectangle.Fitted(), "", TextStyles.Row, Colors.OnAccent);
        place.Active = false;
        return place.Add(new ArmsRaceLevelUpIndicator { banner = place.Add(new Pulse()), text = text });
    }

    /// <param name="news">Which weapon it is, or what else there is to know: one line at a time can be read in a fight.</param>
    public void ShowLevel(string news)
    {
        text.Value = news;
        banner.Scale(0.8f, 1, Motion.Announce, Motion.Pop);
        Pass();
    }
}
