using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Match;

/// <summary>The player has won a weapon. It hangs below the line of the race for a moment, and is small: the next enemy comes soon.</summary>
public sealed class ArmsRaceLevelUpIndicator : PassingView
{
    /// <summary>From the screen's top to the banner's lower edge.</summary>
    public const float Bottom = Top + Height;

    const float Top = ArmsRaceNextWeaponIndicator.Height + Space.Small, Height = 40;

    Pulse banner = null!;
    Text current = null!;
    Text most = null!;

    protected override float Stay => 1.8f;

    protected override Vector2 Entrance => default;

    public static ArmsRaceLevelUpIndicator Add(SceneObject canvas)
    {
        SceneObject place = canvas.AddElement("Weapon won", Rectangle.At(Corner.Top, 0, Top, 0, Height));
        place.Get<Rectangle>()!.FitWidth = true;
        place.Add(new Mask { Radius = Shapes.ControlRadius });
        place.Add(new Image { Sprite = Shapes.Control, Color = Colors.Accent, TakesPointer = false });
        place.Add(new HorizontalLayout { Padding = new Edges(10, 0, 14, 0), Spacing = Space.Small, Alignment = Corner.Left, Stretch = false });
        place.AddImage("Icon", Rectangle.Sized(24, 24), Icons.Jump, Colors.OnAccent);
        place.AddText("Caption", Rectangle.Fitted(), static () => LocalizedTerms.ArmsRace.WeaponsWon, TextStyles.Strong, Colors.OnAccent);
        Text current = place.AddText("Won", Rectangle.Fitted(), "", TextStyles.HudMedium with { Weight = FontWeight.Bold }, Colors.OnAccent);
        Text most = place.AddText("All", Rectangle.Fitted(), "", TextStyles.Strong, Colors.OnAccent.WithAlpha(0.7f));
        place.Active = false;
        return place.Add(new ArmsRaceLevelUpIndicator { banner = place.Add(new Pulse()), current = current, most = most });
    }

    /// <param name="won">Weapons that the player has won.</param>
    /// <param name="all">What there is to win before the last one.</param>
    public void ShowLevel(int won, int all)
    {
        current.Write(won);
        most.Value = $"/ {all}";
        banner.Scale(0.8f, 1, Motion.Announce, Motion.Pop);
        Pass();
    }
}
