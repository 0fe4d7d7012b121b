namespace Quorvane.Zandrove.Player;

/// <summary>
/// Works out the animator's state between two others. A layer changes its state at the moment at which the owner's did,
/// and its time runs on in between.
/// </summary>
public sealed class BodyAnimInterpolator : Interpolator<BodyAnimSnapshotMessage>
{
    readonly BodyAnimSnapshotMessage result = new();

    public override BodyAnimSnapshotMessage Interpolate(BodyAnimSnapshotMessage from, BodyAnimSnapshotMessage to, float progress)
    {
        progress = Math.Clamp(progress, 0, 1);
        int layerCount = Math.Min(from.Layers.Length, to.Layers.Length);
        int floatCount = Math.Min(from.Floats.Length, to.Floats.Length);
        result.Resize(layerCount, floatCount);
        result.Time = float.Lerp(from.Time, to.Time, progress);
        for (int i = 0; i < layerCount; i++)
            BlendLayer(from.Layers[i], to.Layers[i], progress, result.Layers[i]);
        for (int i = 0; i < floatCount; i++)
            result.Floats[i] = float.Lerp(from.Floats[i], to.Floats[i], progress);
        return result;
    }

    internal static void BlendLayer(AnimatorLayerState a, AnimatorLayerState b, float progress, AnimatorLayerState into)
    {
        float time = float.Lerp(a.SampleTime, b.SampleTime, progress);
        float between = b.SampleTime - a.SampleTime;
        float start;
        float end;
        if (a.StateHash == b.StateHash)
        {
            into.CopyFrom(a);
            into.InTransition = a.InTransition && time < a.StateEnteredTime + a.TransitionDuration;
            start = a.NormalizedTime;
            end = b.NormalizedTime;
        }
        else if (time > b.StateEnteredTime)
        {
            into.CopyFrom(b);
            into.InTransition = b.InTransition && time < b.StateEnteredTime + b.TransitionDuration;
            start = b.NormalizedTime - (between * b.StateRate);
            end = b.NormalizedTime;
        }
        else
        {
            into.CopyFrom(a);
            into.InTransition = false;
            start = a.NormalizedTime;
            end = a.NormalizedTime + (between * a.StateRate);
        }

        // Only fractions of a turn travel, so the end of a running state may look earlier than its start.
        if (end < start)
            end++;
        into.SampleTime = time;
        into.NormalizedTime = float.Lerp(start, end, progress);
    }
}
