/*
 * Mixes two aim snapshots into one for a moment between them. Hold, stance and roll go straight
 * from one end to the other, while pitch and yaw follow the recorded samples, so a turn that
 * wasn't even between the two updates keeps its course.
 */
using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>Blends how a weapon is held, and takes the view's angles from the samples on the way.</summary>
public sealed class AimInterpolator : Interpolator<AimSnapshot>
{
    /// <summary>
    /// Written anew by each call, so what a caller got before changes with the next one.
    /// </summary>
    readonly AimSnapshot result = new();

    public override AimSnapshot Interpolate(AimSnapshot from, AimSnapshot to, float progress)
    {
        progress = Math.Clamp(progress, 0, 1);
        AimData a = from.Data;
        AimData b = to.Data;
        AimData blended = result.Data;
        result.Time = float.Lerp(from.Time, to.Time, progress);
        blended.StanceValue = float.Lerp(a.StanceValue, b.StanceValue, progress);
        blended.Roll = float.Lerp(a.Roll, b.Roll, progress);
        blended.TranslationWeight = float.Lerp(a.TranslationWeight, b.TranslationWeight, progress);
        blended.StanceFactor = float.Lerp(a.StanceFactor, b.StanceFactor, progress);
        blended.WeaponPose = VectorMath.LerpPose(a.WeaponPose, b.WeaponPose, progress);
        // Needs the time set above, since samples are found by time and not by progress.
        var (pitch, yaw) = AnglesAt(result.Time, from.Samples, to.Samples);
        blended.AimAngles = new Vector3(pitch, 0, 0);
        blended.BodyAngles = new Vector3(0, yaw, 0);
        return result;
    }

    /// <summary>The samples of the earlier update end where those of the later one begin.</summary>
    static (float Pitch, float Yaw) AnglesAt(float time, AimSampleBuffer earlier, AimSampleBuffer later)
    {
        int next = 0;
        while (next < later.Count && later.Times[next] <= time)
            next++;
        if (next == later.Count)
            return (later.Pitches[^1], later.Yaws[^1]);
        // Before the first later sample, the way starts at the last earlier one: from 1.00 to
        // 1.04, a time of 1.01 gives a part of 0.25.
        AimSampleBuffer before = next > 0 ? later : earlier;
        int previous = next > 0 ? next - 1 : earlier.Count - 1;
        float length = later.Times[next] - before.Times[previous];
        // Without time between both samples, the next one counts in full, and nothing is divided
        // by zero.
        float part = length > 0 ? (time - before.Times[previous]) / length : 1;
        return (
            Rotations.BlendDegrees(before.Pitches[previous], later.Pitches[next], part),
            Rotations.BlendDegrees(before.Yaws[previous], later.Yaws[next], part));
    }
}
