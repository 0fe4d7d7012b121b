using System.Numerics;

namespace Quorvane.Zandrove.Player;

/// <summary>Places a player between two received snapshots.</summary>
public sealed class MovementInterpolator : Interpolator<MovementSnapshot>
{
    readonly MovementSnapshot result = new();

    public override MovementSnapshot Interpolate(MovementSnapshot from, MovementSnapshot to, float progress)
    {
        progress = Math.Clamp(progress, 0, 1);
        result.Time = float.Lerp(from.Time, to.Time, progress);
        result.Position = Vector3.Lerp(from.Position, to.Position, progress);
        result.Velocity = Vector3.Lerp(from.Velocity, to.Velocity, progress);
        result.EulerAngles = VectorMath.LerpAngles(from.EulerAngles, to.EulerAngles, progress);
        result.Samples = to.Samples;

        // A new state shows from the moment when it was entered, not from the snapshot that tells of it.
        MovementSnapshot state = to.StateType != from.StateType && to.StateEnterTime < result.Time ? to : from;
        result.StateType = state.StateType;
        result.StateEnterTime = state.StateEnterTime;
        return result;
    }
}
