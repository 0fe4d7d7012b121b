using System.Numerics;

namespace Quorvane.Zandrove.Controls;

/// <summary>Notices two quick taps on nearly the same place, at the moment when the second finger comes down.</summary>
public sealed class DoubleTapArea : InteractableZone
{
    /// <summary>Seconds from the beginning of the first tap.</summary>
    const float NextTapWait = 0.3f;

    /// <summary>Canvas units that the finger may move before it is lifted.</summary>
    const float FirstTapDeviation = 24;

    const float SecondTapDeviation = 80;

    TapState state = TapState.NoTap;
    Vector2 firstPosition;
    float firstTime;

    public event Action? DoubleTapped;

    /// <summary>Two quick shots are no taps.</summary>
    internal override bool Accepts(TrackedTouch touch) => !touch.IsOnButton && base.Accepts(touch);

    protected override void OnTouchBegan(TrackedTouch touch)
    {
        if (state == TapState.NoTap)
        {
            (firstPosition, firstTime, state) = (touch.AreaPosition, touch.StartTime, TapState.FirstTapEnter);
            return;
        }

        bool isSecond = state == TapState.FirstTapExit && IsInTime() && Vector2.Distance(touch.AreaPosition, firstPosition) < SecondTapDeviation;
        state = TapState.NoTap;
        if (isSecond)
            DoubleTapped?.Invoke();
    }

    protected override void OnTouchEnded(TrackedTouch touch)
    {
        bool isTap = state == TapState.FirstTapEnter && IsInTime() && Vector2.Distance(touch.AreaPosition, firstPosition) < FirstTapDeviation;
        state = isTap ? TapState.FirstTapExit : TapState.NoTap;
    }

    bool IsInTime() => (float)World.Clock.Time - firstTime < NextTapWait;

    enum TapState
    {
        FirstTapEnter,
        FirstTapExit,
        NoTap,
    }
}
