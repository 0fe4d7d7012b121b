using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Settings.Controls;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// The stick that moves the player. Its base stands still, or comes to the finger and follows it, or comes to the finger and stays
/// there. The element itself is the area in which a finger may begin.
/// </summary>
public sealed class FloatingJoystick : InteractableZone
{
    /// <summary>The part of the radius in which the stick rests.</summary>
    const float DeadZone = 0.3f;

    Rectangle? area;
    float baseRadius;
    float areaRadius;
    Vector2 areaCenter;
    Vector2 baseCenter;
    Vector2 fixedCenter;
    Vector2 fingerPosition;

    public required Rectangle Base { get; init; }

    public required Rectangle Stick { get; init; }

    public JoystickType Type { get; private set; } = JoystickType.FreeTouch;

    /// <summary>True while a finger moves the stick.</summary>
    public bool IsDriven { get; private set; }

    /// <summary>From 0 to 1 in length; x to the right, y forward.</summary>
    public Vector2 Value
    {
        get
        {
            Vector2 way = fingerPosition - baseCenter;
            float length = IsDriven && baseRadius > 0 ? Math.Min(1, way.Length() / baseRadius) : 0;
            return length < DeadZone ? default : Vector2.Normalize(way) * length;
        }
    }

    public void SetJoystickType(JoystickType type)
    {
        // The other types leave the base where the last finger was.
        if (type == JoystickType.Fixed && Type != JoystickType.Fixed && area != null)
            Base.ScreenPosition = area.ToScreen(fixedCenter);
        Type = type;
        ShowGraphics();
    }

    protected override void OnTouchBegan(TrackedTouch touch)
    {
        Measure(touch.Area);
        baseCenter = Type == JoystickType.Fixed ? fixedCenter : touch.AreaPosition;
        IsDriven = true;
        ShowGraphics();
        OnTouchHeld(touch);
    }

    protected override void OnTouchHeld(TrackedTouch touch)
    {
        fingerPosition = touch.AreaPosition;
        if (Type == JoystickType.Floating)
            Follow(fingerPosition);
        Base.ScreenPosition = touch.Area.ToScreen(baseCenter);
        Stick.ScreenPosition = touch.Area.ToScreen(baseCenter + (Value * baseRadius));
    }

    protected override void OnTouchEnded(TrackedTouch touch)
    {
        IsDriven = false;
        ShowGraphics();
    }

    /// <summary>Anew for each touch: the window or the layout may have changed.</summary>
    void Measure(Rectangle touchArea)
    {
        Vector2 size = Base.Size;
        if (area == null || Type == JoystickType.Fixed)
            fixedCenter = touchArea.FromScreen(Base.ToScreen(Base.Area.Center));
        area = touchArea;
        baseRadius = Math.Min(size.X, size.Y) / 2;
        areaRadius = Math.Min(Rectangle.Width, Rectangle.Height) / 2;
        areaCenter = touchArea.FromScreen(Rectangle.ToScreen(Rectangle.Area.Center));
    }

    /// <summary>
    /// The finger drags the base along at its rim, but not far away from the middle of the area. One that is out of reach has it on its side at once.
    /// </summary>
    void Follow(Vector2 finger)
    {
        Vector2 toFinger = finger - areaCenter;
        if (toFinger.Length() >= areaRadius + baseRadius)
        {
            baseCenter = areaCenter + (Vector2.Normalize(toFinger) * areaRadius);
            return;
        }

        Vector2 way = finger - baseCenter;
        if (way.Length() > baseRadius)
            baseCenter = finger - (Vector2.Normalize(way) * baseRadius);
        Vector2 fromMiddle = baseCenter - areaCenter;
        if (fromMiddle.Length() > areaRadius)
            baseCenter = areaCenter + (Vector2.Normalize(fromMiddle) * areaRadius);
    }

    void ShowGraphics()
    {
        Base.Owner.Active = IsDriven || Type == JoystickType.Fixed;
        Stick.Owner.Active = IsDriven;
    }
}
