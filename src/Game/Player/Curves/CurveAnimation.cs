namespace Quorvane.Zandrove.Player;

/// <summary>Plays one curve after the other. Each takes over the value that there was, so that nothing jumps. At first it is 0.</summary>
public sealed class CurveAnimation
{
    const float ShortestBlend = 0.001f;

    CurveParameter? parameter;
    float startTime;
    float duration;
    float blendDuration;
    float blendFrom;
    float blendCurveStart;
    bool blending;

    /// <summary>Starts a curve at another value than its own; the difference fades while the curve runs.</summary>
    public void PlayBlended(float blendSeconds, CurveParameter curve, float fromValue, float time)
    {
        parameter = curve;
        duration = curve.Duration;
        startTime = time;
        blendFrom = fromValue;
        blendCurveStart = curve.At(0);
        blendDuration = Math.Max(Math.Min(blendSeconds, duration), ShortestBlend);
        blending = true;
    }

    public float Evaluate(float time)
    {
        float value = parameter?.At((time - startTime) / duration) ?? 0;
        if (!blending)
            return value;

        float progress = Math.Clamp((time - startTime) / blendDuration, 0, 1);
        blending = progress < 1 - ShortestBlend;
        return value + ((blendFrom - blendCurveStart) * (1 - progress));
    }

    public bool IsFinished(float time) => duration < time - startTime;

    /// <summary>The value that the curve comes to.</summary>
    public float EndValue => parameter?.At(1) ?? 0;
}
