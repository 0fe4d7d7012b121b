using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// A part of the screen that obeys one finger at a time. While it is off or hidden it gets none, and lets go of the one it has.
/// </summary>
public abstract class InteractableZone : CanvasElement
{
    TrackedTouch? heldTouch;

    /// <summary>Zones with a higher one are offered new touches first.</summary>
    public int Priority { get; init; }

    /// <summary>No other zone gets a touch that this one has.</summary>
    public bool ConsumesTouch { get; init; } = true;

    /// <summary>Lets go of a finger that leaves the zone.</summary>
    public bool ReleasesOnExit { get; init; } = true;

    public bool IsHeld => heldTouch != null;

    /// <summary>Of the last finger that it had; stays after the finger has gone.</summary>
    protected Rectangle? TouchArea { get; private set; }

    public override void OnDisabled()
    {
        Release();
        base.OnDisabled();
    }

    /// <summary>Takes a touch that has just begun.</summary>
    internal void Claim(TrackedTouch touch)
    {
        heldTouch = touch;
        touch.IsClaimed = ConsumesTouch;
        TouchArea = touch.Area;
        OnTouchBegan(touch);
    }

    /// <summary>Follows the finger that it has, once a frame.</summary>
    internal void UpdateHeldTouch()
    {
        if (heldTouch is not { } touch)
            return;
        if (touch.IsDown && (!ReleasesOnExit || Contains(touch.Position)))
            OnTouchHeld(touch);
        else
            Release();
    }

    /// <summary>Whether it wants a touch that has just begun.</summary>
    internal virtual bool Accepts(TrackedTouch touch) => Contains(touch.Position);

    internal bool Contains(Vector2 screenPoint)
    {
        Area area = Rectangle.Area;
        Vector2 point = Rectangle.FromScreen(screenPoint);
        return point.X >= area.X && point.X <= area.Right && point.Y >= area.Y && point.Y <= area.Top;
    }

    protected virtual void OnTouchBegan(TrackedTouch touch)
    {
    }

    /// <summary>Each frame, from the one after the beginning on.</summary>
    protected virtual void OnTouchHeld(TrackedTouch touch)
    {
    }

    protected virtual void OnTouchEnded(TrackedTouch touch)
    {
    }

    void Release()
    {
        if (heldTouch is not { } touch)
            return;
        heldTouch = null;
        OnTouchEnded(touch);
    }
}
