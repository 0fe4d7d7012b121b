using Quorvane.Engine;

namespace Quorvane.Zandrove.Controls;

/// <summary>A round button for a thumb. It answers to the finger by its ground.</summary>
public class InteractableButton : InteractableZone
{
    const float PressedAlpha = 0.8f;

    Color restColor;
    bool isLit;

    /// <summary>When a finger comes down on it.</summary>
    public event Action? Pressed;

    public required Image Ground { get; init; }

    public required Image Icon { get; init; }

    public bool IsPressed => IsHeld;

    protected override void OnTouchBegan(TrackedTouch touch)
    {
        touch.IsOnButton = true;
        ShowLit(true);
        Pressed?.Invoke();
    }

    protected override void OnTouchEnded(TrackedTouch touch) => ShowLit(false);

    protected void ShowLit(bool lit)
    {
        if (isLit == lit)
            return;
        isLit = lit;
        if (lit)
            restColor = Ground.Color;   // as transparent as the player wants it
        Ground.Color = lit ? restColor.WithAlpha(PressedAlpha) : restColor;
    }
}
