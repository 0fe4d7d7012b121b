/*
 * Flips a latch whenever a finger comes down and keeps the ground lit while it is set; lifting the
 * finger leaves it as it is.
 */
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>Stays down until it is pressed again.</summary>
public sealed class ClingingButton : InteractableButton
{
    public bool IsLatched { get; private set; }

    protected override void OnTouchBegan(TrackedTouch touch)
    {
        base.OnTouchBegan(touch);
        SetLatched(!IsLatched);
    }

    protected override void OnTouchEnded(TrackedTouch touch) => ShowLit(IsLatched);

    void SetLatched(bool latched)
    {
        IsLatched = latched;
        ShowLit(latched);
        // Only the hue changes: the icon keeps its present transparency.
        Icon.Color = (latched ? Colors.Accent : Colors.Text).WithAlpha(Icon.Color.A / 255f);
    }
}
