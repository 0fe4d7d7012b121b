using System.Collections.Immutable;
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

    /// <summary>Of a double step to a side.</summary>
    [Above(0)]
    public required float SidewaysSeconds { get; init; }

    /// <summary>Of a double step backwards, where it takes another time than one ahead.</summary>
    public float? BackwardSeconds { get; init; }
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
    /// <summary>
    /// Ways that each clip is for, in degrees to the right. Only straight ahead or back, and to the right of where the player looks, do legs pass each other:
    /// who aims has the chest turned that way, and hips turned to the other side bent the body like an S.
    /// </summary>
    static readonly ImmutableArray<Range> Ranges = [new(0, From: -22, To: 60), new(90, 60, 158), new(180, 158, 202), new(-90, -158, -22)];

    /// <summary>The clip in use is kept so many degrees beyond its own.</summary>
    const float Play = 8;

    const float Standstill = 0.05f;

    /// <summary>
    /// How quickly legs and hips take another way. They follow what follows the wish, and so begin softly: at once, hips jerked by a third of a right
    /// angle within one picture.
    /// </summary>
    const float ChangeRate = 22;

    float direction;
    Vector2 nextMotion;
    float nextHipTurn;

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
        if (speed < Standstill)
        {
            Change(default, 0, seconds);
            direction = 0;   // the next way begins afresh: who landed and ran on turned their hips aside first
            Rate = 1;
            return;
        }

        float angle = float.RadiansToDegrees(MathF.Atan2(velocity.X, velocity.Y));
        direction = Choose(angle);
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(direction));
        Change(new Vector2(sin, cos) * speed, Rotations.WrapDegrees(angle - direction), seconds);
        Rate = float.Lerp(RateOf(clips.Crouched, speed), RateOf(clips.Standing, speed), stance);
    }

    void Change(Vector2 motion, float hipTurn, float seconds)
    {
        float part = 1 - MathF.Exp(-seconds * ChangeRate);
        nextMotion = Vector2.Lerp(nextMotion, motion, part);
        nextHipTurn = float.Lerp(nextHipTurn, hipTurn, part);
        Motion = Vector2.Lerp(Motion, nextMotion, part);
        HipTurn = float.Lerp(HipTurn, nextHipTurn, part);
    }

    float Choose(float angle)
    {
        float chosen = direction;
        foreach (Range range in Ranges)
        {
            if (range.Direction == direction && range.Has(angle, Play))
                return direction;
            if (range.Has(angle, 0))
                chosen = range.Direction;
        }

        return chosen;
    }

    /// <summary>How much faster than its clips the blend at this speed must run.</summary>
    float RateOf(GaitData gait, float speed)
    {
        float slower = 0;
        float slowerSeconds = gait.RestSeconds;
        foreach (GaitStep step in gait.Steps)
        {
            var (faster, fasterSeconds) = direction switch
            {
                0 => (step.Forward, step.Seconds),
                180 => (step.Sideways, step.BackwardSeconds ?? step.Seconds),
                _ => (step.Sideways, step.SidewaysSeconds),
            };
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

    readonly record struct Range(float Direction, float From, float To)
    {
        public bool Has(float angle, float play) => MathF.Abs(Rotations.WrapDegrees(angle - ((From + To) / 2))) <= ((To - From) / 2) + play;
    }
}
