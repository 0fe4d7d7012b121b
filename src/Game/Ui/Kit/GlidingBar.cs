using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Kit;

/// <summary>A bar that glides to each new value, so that one sees how much has changed.</summary>
public sealed class GlidingBar : Component
{
    float from;
    float to;
    float passed = Motion.Open;

    public required Image Bar { get; init; }

    /// <param name="value">From 0 to 1.</param>
    public void SetValue(float value)
    {
        if (value == to)
            return;
        (from, to, passed) = (Bar.FillAmount, value, 0);
    }

    /// <summary>At once: for a bar that begins to show somebody else.</summary>
    public void Reset(float value)
    {
        to = Bar.FillAmount = value;
        passed = Motion.Open;
    }

    public override void Update(float seconds)
    {
        if (passed >= Motion.Open)
            return;
        passed += seconds;
        Bar.FillAmount = float.Lerp(from, to, Motion.Move(passed / Motion.Open));
    }
}
