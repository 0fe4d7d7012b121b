using System.Numerics;

namespace Quorvane.Zandrove.Weapons;

/// <summary>
/// Lets a gun climb along its pattern while it fires, and sink back afterwards. Each shot aims at the next point of the
/// pattern; until the next shot the view goes there.
/// </summary>
public sealed class RecoilModel(RecoilParameters parameters)
{
    const float Shortest = 0.00001f;

    // What the last shot has left behind. Offsets are in degrees: x up, y to the right.
    Vector2 lastOffset;
    float lastProgress;
    float lastShotTime;
    float stepLength;
    Vector2 offset;

    /// <summary>How far the burst has come in its pattern, in shots.</summary>
    public float Progress { get; private set; }

    /// <summary>A shot at this time of the weapon's clock.</summary>
    public RecoilState Step(float time)
    {
        RecoilState state = Evaluate(time);
        Vector2 way = PatternAt(FullStep + Progress) - offset;
        stepLength = way.Length() < Shortest ? 0 : Math.Min(parameters.MaxStepLength, way.Length());
        lastOffset = offset;
        lastShotTime = time;
        lastProgress = Progress;
        return state;
    }

    /// <summary>What a shot would get at this time.</summary>
    public RecoilState Evaluate(float time)
    {
        float elapsed = time - lastShotTime;
        float target = lastProgress + FullStep;
        Vector2 way = PatternAt(target) - lastOffset;
        Vector2 step = way.Length() < Shortest ? default : Vector2.Normalize(way) * stepLength;
        if (elapsed < parameters.RecoveryDelay)
        {
            float part = elapsed / parameters.RecoveryDelay;
            Progress = lastProgress + (parameters.StepCurve.Evaluate(part) * parameters.StepSize);
            offset = lastOffset + (step * part);
        }
        else
        {
            float seconds = parameters.RecoveryTime * parameters.RecoveryTimeCurve.Evaluate(target);
            float kept = parameters.RecoveryCurve.Evaluate((elapsed - parameters.RecoveryDelay) / seconds);
            Progress = target * kept;
            offset = (lastOffset + step) * kept;
        }

        return new RecoilState(offset.X, offset.Y, parameters.SpreadCurve.Evaluate(Progress));
    }

    /// <summary>For those who watch the shooter.</summary>
    public RecoilSample Sample() => new(lastOffset, lastProgress, lastShotTime, stepLength);

    public void Restore(RecoilSample sample) =>
        (lastOffset, lastProgress, lastShotTime, stepLength) = (sample.Offset, sample.Progress, sample.LastShotTime, sample.StepLength);

    public Vector2 PatternAt(float progress) => new(
        parameters.VerticalCurve.Evaluate(progress) * parameters.VerticalScale,
        parameters.HorizontalCurve.Evaluate(progress) * parameters.HorizontalScale);

    float FullStep => parameters.StepCurve.Evaluate(1) * parameters.StepSize;
}
