using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Match;

/// <summary>The player has won a weapon.</summary>
public sealed class ArmsRaceLevelUpIndicator : PassingView
{
    /// <summary>From the screen's top to the banner's lower edge.</summary>
    public const float Bottom = Top + Height;

    const float Top = 84;
    const float Height = 60;

    /// <summary>The fight goes on below it: it soon gets smaller.</summary>
    const float SecondsInFull = 1, SmallScale = 0.62f;

    Pulse banner = null!;
    Text current = null!;
    Text most = null!;
    float untilSmall;

    protected override float Stay => 2.5f;

    protected override Vector2 Entrance => default;

    public static ArmsRaceLevelUpIndicator Add(SceneObject canvas)
    {
        SceneObject place = canvas.AddElement("Weapon won", Rectangle.At(Corner.Top, 0, Top, 0, Height));
        place.Get<Rectangle>()!.FitWidth = true;
        place.Add(new Mask { Radius = Shapes.PanelRadius });
        place.Add(new Image { Sprite = Shapes.Panel, Color = Colors.Accent, TakesPointer = false });
        place.Add(new HorizontalLayout { Padding = new Edges(16, 0, 22, 0), Spacing = Space.Medium, Alignment = Corner.Left, Stretch = false });
        place.AddFacets(300, Height).Rectangle.IgnoresLayout = true;
        place.AddImage("Icon", Rectangle.Sized(34, 34), Icons.Jump, Colors.OnAccent);
        place.AddText("Caption", Rectangle.Fitted(), static () => LocalizedTerms.ArmsRace.WeaponsWon, TextStyles.Strong with { Size = 17 }, Colors.OnAccent);
        SceneObject count = place.AddElement("Count", new Rectangle { FitWidth = true, Height = Height });
        count.Add(new HorizontalLayout { Spacing = Space.Small, Alignment = Corner.Left, Stretch = false });
        Text current = count.AddText("Won", Rectangle.Fitted(), "", TextStyles.HudLarge with { Size = 38 }, Colors.OnAccent);
        Text most = count.AddText("All", new Rectangle { FitWidth = true, Height = 36 }, "", TextStyles.HudMedium with { Size = 20 }, Colors.OnAccent.WithAlpha(0.7f), Corner.Bottom);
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
        untilSmall = SecondsInFull;
        Pass();
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        bool wasInFull = untilSmall > 0;
        untilSmall -= seconds;
        if (wasInFull && untilSmall <= 0)
            banner.Scale(1, SmallScale, Motion.Open, Motion.Move);
    }
}
