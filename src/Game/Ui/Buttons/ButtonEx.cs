using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>A button whose caption changes its colour together with the ground.</summary>
public class ButtonEx : Button
{
    /// <summary>The first text below the button, or null for a button that has only an icon.</summary>
    public Text? Text => field ??= Owner.GetBelow<Text>(includeInactive: true);

    /// <summary>The caption's colours where they differ from the ground's, which may be nearly transparent.</summary>
    public StateColors? CaptionColors
    {
        get;
        set
        {
            field = value;
            if (IsRunning)
                DoStateTransition(State, instant: true);
        }
    }

    /// <summary>An icon that follows the caption.</summary>
    public Image? Icon { get; set; }

    protected override void DoStateTransition(SelectableState state, bool instant)
    {
        base.DoStateTransition(state, instant);
        if (!Owner.ActiveInHierarchy || (CaptionColors ?? Colors) is not { } colors)
            return;
        float seconds = instant ? 0 : colors.FadeSeconds;
        if (Text.Exists())
            Text.FadeTint(colors.Of(state), seconds);
        if (Icon.Exists())
            Icon.FadeTint(colors.Of(state), seconds);
    }
}
