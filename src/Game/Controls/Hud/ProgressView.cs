using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// How far the work of the bomb or the kit is: the player's own, or that of somebody on their side, whom they may have to guard. Broken off, it is gone
/// at once. It lies above the middle, near the bomb's fuse: below, it hid the hands at their work. Whoever kneels right over the bomb has that above the
/// middle, and the words below it.
/// </summary>
public sealed class ProgressView : HudComponentView
{
    /// <summary>Below what tells the state of the match.</summary>
    const float Top = 166;

    /// <summary>Below the middle, in canvas units.</summary>
    const float Below = 80;

    /// <summary>The bomb is above the middle from here on, as a part of the picture's height, and no longer below the second one.</summary>
    const float High = 0.56f, NoLongerHigh = 0.48f;

    Image ground = null!;
    Image icon = null!;
    Text action = null!;
    Text time = null!;
    Image bar = null!;
    ProgressSource? shown;
    bool isBelow;

    public static ProgressView Add(SceneObject canvas)
    {
        SceneObject panel = canvas.AddElement("Progress", Rectangle.At(Corner.Top, 0, Top, 300, 48));
        panel.Add(new Mask { Radius = Shapes.ControlRadius });
        Image ground = panel.AddImage("Ground", Rectangle.Fill(), null, Colors.Dock);
        SceneObject line = panel.AddElement("Line", Rectangle.Fill(new Edges(12, 6, 12, 0)));
        line.Add(new HorizontalLayout { Spacing = 10, Alignment = Corner.Left, Stretch = false });
        Image icon = line.AddImage("Icon", Rectangle.Sized(24, 24), null, Colors.Text);
        Text action = line.AddText("Action", Rectangle.Sized(0, 24, grow: 1), "", TextStyles.Strong);
        action.Overflow = TextOverflow.Dots;
        Text time = line.AddText("Time", Rectangle.Fitted(), "", TextStyles.HudMedium);
        SceneObject way = panel.AddImage("Way", Rectangle.Along(Side.Bottom, 6), null, Colors.Gauge).Owner;
        Image bar = way.AddImage("Done", Rectangle.Fill(), null, Colors.Accent);
        bar.Fill = FillMode.FromLeft;
        panel.Active = false;
        return panel.Add(new ProgressView { ground = ground, icon = icon, action = action, time = time, bar = bar });
    }

    public override void SetPlayer(PlayerController? player) => Stop();

    public override void UpdateView(PlayerController player)
    {
        if ((FindTool(player) ?? FindToolOfOthers(player)) is not { } tool)
        {
            Stop();
            return;
        }

        var source = (ProgressSource)tool;
        if (source != shown)
        {
            shown = source;
            ShowAction(tool.Category == WeaponCategory.Bomb ? Icons.Bomb : Icons.Kit, Describe(tool, isOther: tool.Player != player));
        }

        isBelow = tool.Player == player && tool == player.Weaponry.Kit && IsBombHigh(isBelow ? NoLongerHigh : High);
        Rectangle.Position = new(0, isBelow ? -(Rectangle.Parent!.Height / 2) - Below : -Top);
        ShowProgress(1 - source.RemainingFraction, source.RemainingTime, source.IsInVain);
    }

    public void ShowAction(Sprite picture, string text)
    {
        icon.Sprite = picture;
        action.Value = text;
        Show();
        Owner.GetOrAdd<Pulse>().Fade(0, 1, Motion.Answer, Motion.Arrive);
    }

    /// <param name="done">From 0 to 1.</param>
    /// <param name="isInVain">It will never be done: time to run.</param>
    public void ShowProgress(float done, float secondsLeft, bool isInVain = false)
    {
        ground.Color = isInVain ? Colors.Danger : Colors.Dock;
        bar.Color = isInVain ? Colors.Text : Colors.Accent;
        bar.FillAmount = done;
        time.WriteMinutesSeconds(secondsLeft);
    }

    static bool IsBombHigh(float height) =>
        BombManager.Instance.IsPlanted && InPicture.TryFind(BombManager.Instance.BombPosition, out Vector2 seen, out _) && seen.Y > height;

    /// <summary>With which somebody works at the moment.</summary>
    static WeaponController? FindTool(PlayerController player)
    {
        WeaponController? tool = player.Weaponry.CurrentWeapon is ProgressSource ? player.Weaponry.CurrentWeapon : player.Weaponry.Kit;
        return tool is ProgressSource { IsInProgress: true } ? tool : null;
    }

    static WeaponController? FindToolOfOthers(PlayerController player)
    {
        foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
        {
            if (other != player && other.Health > 0 && other.Team == player.Team && FindTool(other) is { } tool)
                return tool;
        }

        return null;
    }

    static string Describe(WeaponController tool, bool isOther) =>
        !isOther ? ((ProgressSource)tool).ActionText
        : (tool.Category == WeaponCategory.Bomb ? LocalizedTerms.Defuse.MatePlants : LocalizedTerms.DefuseKit.MateDefuses).With(tool.Player!.OwnerPlayer!.ShortName());

    void Stop()
    {
        shown = null;
        Hide();
    }
}
