using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Controls;

/// <summary>Turns the view with a finger: slowly for aiming, farther for a quick swipe.</summary>
public sealed class AimingArea : InteractableZone
{
    /// <summary>Degrees for a slow swipe over the whole height of the screen, at a sensitivity of 1.</summary>
    const float AimScale = 320;

    const float BaseFactor = 0.6f;
    const float AccelerationWeight = 0.9f;
    const float FollowRate = 20;

    /// <summary>Over the finger's speed in screen heights a second.</summary>
    [SharedByWorlds("Constant.")]
    static readonly Curve AccelerationCurve = new() { Points = [new(0, 0), new(0.4f, 0.25f), new(2, 1)] };

    Vector2 previousPosition;
    Vector2 currentPosition;
    Vector2 smoothedDelta;

    /// <summary>From the player's settings; 0 for none.</summary>
    public float Acceleration { get; set; } = 1;

    /// <summary>How far the view turns, in degrees: x to the right, y up. Each call is a step of its smoothing.</summary>
    public Vector2 Step(float seconds)
    {
        if (TouchArea == null || seconds <= 0)
            return default;
        Vector2 way = (currentPosition - previousPosition) / TouchArea.Height;
        var target = new Vector2(Turn(way.X, seconds), Turn(way.Y, seconds));
        return smoothedDelta += (target - smoothedDelta) * Math.Min(1, seconds * FollowRate);
    }

    protected override void OnTouchBegan(TrackedTouch touch) => previousPosition = currentPosition = touch.AreaPosition;

    protected override void OnTouchHeld(TrackedTouch touch) => (previousPosition, currentPosition) = (currentPosition, touch.AreaPosition);

    protected override void OnTouchEnded(TrackedTouch touch) => previousPosition = currentPosition = default;

    float Turn(float way, float seconds) =>
        way * AimScale * (BaseFactor + (AccelerationCurve.Evaluate(MathF.Abs(way) / seconds) * AccelerationWeight * Acceleration));
}
