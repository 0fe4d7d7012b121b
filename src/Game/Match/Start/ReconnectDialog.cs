/*
 * Shows how much of the time for coming back is left, but neither ends the wait nor closes itself
 * at zero: GameManager.ComeBack has its own limit on the same world clock and hides the dialog
 * once the player is back. ShowCountdown notes the start, and Refresh works out the rest from the
 * clock in each frame, so uneven frames add up to no error.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Match;

/// <summary>Covers the match while its connection is lost, and counts the time down. The player can only wait.</summary>
public sealed class ReconnectDialog : BaseDialog
{
    const float Width = 440;

    Text timerText = null!;
    Image bar = null!;
    float countdownSeconds;
    double start;
    int shown;

    /// <summary>
    /// Another call starts the count anew. The seconds must be above zero, as Refresh divides by
    /// them.
    /// </summary>
    public void ShowCountdown(float seconds)
    {
        countdownSeconds = seconds;
        start = World.Clock.Time;
        // No count is ever negative, so the first Refresh surely writes the text, before the
        // dialog is seen.
        shown = -1;
        Refresh();
        Show();
    }

    public override void Update(float seconds) => Refresh();

    internal static ReconnectDialog Build(SceneObject canvas)
    {
        SceneObject item = new SceneObject("Reconnecting", canvas, active: false).With(Rectangle.Fill());
        item.Add(new Image { Color = Colors.Shadow.WithAlpha(0.66f) });
        SceneObject panel = item.AddFloatingPanel("Panel", Rectangle.At(Corner.Center, 0, 8, Width, 232));
        panel.AddText("Title", Rectangle.Along(Side.Top, 28, 30), () => LocalizedTerms.Errors.ConnectionLost, TextStyles.Heading, null, Corner.Center);
        panel.AddText("Text", Rectangle.Along(Side.Top, 21, 62), () => LocalizedTerms.MatchFailure.ComingBack, TextStyles.Body, Colors.TextSoft, Corner.Center);
        Text timer = panel.AddText("Time", Rectangle.Along(Side.Top, 72, 98), "", TextStyles.Display, null, Corner.Center);
        Image way = panel.AddImage("Way", Rectangle.Along(Side.Top, 6, 189, 32), RoundedShape.Pill, Colors.Line);
        Image bar = way.Owner.AddImage("Left", Rectangle.Fill(), RoundedShape.Pill, Colors.Accent);
        bar.Fill = FillMode.FromLeft;
        return item.Add(new ReconnectDialog { timerText = timer, bar = bar });
    }

    void Refresh()
    {
        float left = (float)Math.Max(0, countdownSeconds - (World.Clock.Time - start));
        bar.FillAmount = left / countdownSeconds;
        // Rounded up, so 19.3 s left reads as 20 and zero appears only when the time is over. The
        // text is set only when this number changes, while the bar moves in each frame.
        int whole = (int)MathF.Ceiling(left);
        if (whole == shown)
            return;
        shown = whole;
        timerText.Value = TimeFormat.MinutesSecondsText(whole);
    }
}
