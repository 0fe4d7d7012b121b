using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// The player has won a weapon. It stands for a moment above its rounds, and is small: the next enemy comes soon, and in the middle it lay on their name.
/// Where fingers play, their buttons are there, and it stands below those names. The count stands in the line of the race.
/// </summary>
public sealed class ArmsRaceLevelUpIndicator : PassingView
{
    /// <summary>From the screen's top to the lower edge of the banner below the names.</summary>
    public const float Bottom = Top + Height;

    const float Top = 104, Height = 36, AboveRounds = 68;

    Pulse banner = null!;
    Text text = null!;

    protected override float Stay => 1.5f;

    protected override Vector2 Entrance => default;

    public static ArmsRaceLevelUpIndicator Add(SceneObject canvas)
    {
        Rectangle where = PlayerControls.IsForFingers ? Rectangle.At(Corner.Top, 0, Top, 0, Height) : Rectangle.At(Corner.BottomRight, Space.Screen, AboveRounds, 0, Height);
        SceneObject place = canvas.AddPlate("Weapon won", where, Colors.Accent, new Edges(10, 0, 14, 0), Space.Small);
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
