using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Kit;

/// <summary>
/// Plays a motion once on its element, in size or opacity or both: a new point, a hit, a badge. A new motion takes the place of
/// the one before. Anything that rests costs nothing.
/// </summary>
public sealed class Pulse : CanvasElement
{
    Track size;
    Track alpha;

    /// <summary>True until the last motion has ended.</summary>
    public bool IsPlaying => size.IsPlaying || alpha.IsPlaying;

    /// <param name="motion">One of <see cref="Motion"/>.</param>
    public void Scale(float from, float to, float seconds, Func<float, float> motion)
    {
        size = new Track(from, to, seconds, 0, motion);
        Apply();
    }

    /// <param name="motion">One of <see cref="Motion"/>.</param>
    /// <param name="delay">Seconds for which it stays as it begins.</param>
    public void Fade(float from, float to, float seconds, Func<float, float> motion, float delay = 0)
    {
        alpha = new Track(from, to, seconds, delay, motion);
        Apply();
    }

    public override void Update(float seconds)
    {
        if (!IsPlaying)
            return;
        size.Step(seconds);
        alpha.Step(seconds);
        Apply();
    }

    void Apply()
    {
        if (size.IsSet)
            Rectangle.Scale = new Vector2(size.Value);
        if (alpha.IsSet)
            Owner.GetOrAdd<CanvasGroup>().Alpha = alpha.Value;
    }

    struct Track(float from, float to, float length, float delay, Func<float, float> motion)
    {
        float passed = -delay;

        public readonly bool IsSet => motion != null;

        public readonly bool IsPlaying => IsSet && passed < length;

        public readonly float Value => length > 0 ? float.Lerp(from, to, motion(passed / length)) : to;

        public void Step(float seconds) => passed += seconds;
    }
}
