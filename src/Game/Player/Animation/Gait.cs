using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>The speeds that the legs' clips were made for.</summary>
public sealed record GaitData
{
    /// <summary>Length of the clip that shows somebody who doesn't move.</summary>
    [Above(0)]
    public required float RestSeconds { get; init; }

    /// <summary>Slowest first.</summary>
    [NotEmpty]
    public required GaitStep[] Steps { get; init; }
}

/// <summary>A double step: how long it takes, and how far it goes in a second.</summary>
public sealed record GaitStep
{
    [Above(0)]
    public required float Seconds { get; init; }

    [Above(0)]
    public required float Forward { get; init; }

    /// <summary>To both sides and backwards.</summary>
    [Above(0)]
    public required float Sideways { get; init; }

    /// <summary>Of a double step to a side or backwards, where it takes another time than one ahead.</summary>
    public float? SidewaysSeconds { get; init; }
}

public sealed record GaitSet
{
    public required GaitData Standing { get; init; }

    public required GaitData Crouched { get; init; }
}

/// <summary>
/// Chooses how the legs go. There are clips for four directions; in between, the hips turn, since a blend of two clips would
/// make steps that are too short. The rate of the steps makes up for what is left, so that no foot slides.
/// </summary>
sealed class Gait(GaitSet clips)
{
    /// <summary>Up to here the legs go forward or back with turned hips, beyond it sideways. In degrees, with some play.</summary>
    const float ForwardReach = 60;
    const float Play = 8;

    const float Standstill = 0.05f;
    const float ChangeRate = 12;

    float direction;

    /// <summary>Speed of the legs against the hips, in metres a second.</summary>
    public Vector2 Motion { get; private set; }

    /// <summary>Of the hips against the model, in degrees to the right.</summary>
    public float HipTurn { get; private set; }

    /// <summary>Factor of the clips' speed.</summary>
    public float Rate { get; private set; } = 1;

    /// <param name="velocity">Against the model, in metres a second.</param>
    /// <param name="stance">From 0, crouched, to 1, standing.</param>
    /// <param name="seconds">Since the last call.</param>
    public void Follow(Vector2 velocity, float stance, float seconds)
    {
        float speed = velocity.Length();
        float blend = Math.Min(seconds * ChangeRate, 1);
        if (speed < Standstill)
        {
            Motion = Vector2.Lerp(Motion, default, blend);
            HipTurn = float.Lerp(HipTurn, 0, blend);
            Rate = 1;
            return;
        }

        float angle = float.RadiansToDegrees(MathF.Atan2(velocity.X, velocity.Y));
        direction = Choose(angle);
        HipTurn = float.Lerp(HipTurn, Rotations.WrapDegrees(angle - direction), blend);
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(direction));
        Motion = Vector2.Lerp(Motion, new Vector2(sin, cos) * speed, blend);
        Rate = float.Lerp(RateOf(clips.Crouched, speed), RateOf(clips.Standing, speed), stance);
    }

    float Choose(float angle)
    {
        float reach = direction is 0 or 180 ? ForwardReach + Play : ForwardReach - Play;
        float fromAhead = MathF.Abs(angle);
        if (fromAhead <= reach)
            return 0;
        return fromAhead >= 180 - reach ? 180 : MathF.CopySign(90, angle);
    }

    /// <summary>How much faster than its clips the blend at this speed must run.</summary>
    float RateOf(GaitData gait, float speed)
    {
        float slower = 0;
        float slowerSeconds = gait.RestSeconds;
        foreach (GaitStep step in gait.Steps)
        {
            var (faster, fasterSeconds) = direction == 0 ? (step.Forward, step.Seconds) : (step.Sideways, step.SidewaysSeconds ?? step.Seconds);
            if (speed < faster)
            {
                float part = (speed - slower) / (faster - slower);
                float way = float.Lerp(slower * slowerSeconds, faster * fasterSeconds, part);
                return speed * float.Lerp(slowerSeconds, fasterSeconds, part) / way;
            }

            slower = faster;
            slowerSeconds = fasterSeconds;
        }

        return speed / slower;
    }
}
