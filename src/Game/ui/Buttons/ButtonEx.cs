using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>A button whose caption changes its colour together with the ground.</summary>
public class ButtonEx : Button
{
    /// <summary>The first text below the button when it is created, or null for a button that has only an icon.</summary>
    public Text? Text { get; private set; }

    /// <summary>The caption's colours where they differ from the ground's, which may be nearly transparent.</summary>
    public StateColors? CaptionColors { get; set; }

    /// <summary>An icon that follows the caption.</summary>
    public Image? Icon { get; set; }

    // What lies below a new button becomes active only after it.
    public override void OnCreated() => Text = Owner.GetBelow<Text>(includeInactive: true);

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
