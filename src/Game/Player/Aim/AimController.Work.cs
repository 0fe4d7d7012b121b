using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>Who works on something at their feet goes down on a knee and turns to it. From there, the player may look about.</summary>
public sealed partial class AimController
{
    /// <summary>Of the eyes above the feet, in metres, whether the player stood or crouched before.</summary>
    const float KneelingHeight = 0.87f;

    const float SecondsToKneel = 0.25f;

    /// <summary>How quickly the view turns meanwhile: the part of the way that it makes good in a second.</summary>
    const float TurnRate = 14, SecondsToTurn = 0.4f;

    Vector3? work;
    float secondsToTurn;
    float kneeling;

    /// <summary>Where the eyes go from where they were: down and forward, over the work. Metres.</summary>
    Vector3 Bow => new(0, KneelingHeight - EyePlace.Y, 0.2f);

    /// <param name="thing">Null when the work is over.</param>
    public void WorkOn(Vector3? thing)
    {
        work = thing;
        secondsToTurn = SecondsToTurn;
    }

    void TurnToWork(ref float yaw, ref float elevation, float seconds)
    {
        if (work is not { } thing || secondsToTurn <= 0)
            return;
        secondsToTurn -= seconds;
        Vector3 way = thing - Transform.Point(EyePlace + Bow);
        float part = 1 - MathF.Exp(-TurnRate * seconds);
        float level = (way with { Y = 0 }).Length();
        elevation = Math.Clamp(float.Lerp(elevation, float.RadiansToDegrees(MathF.Atan2(way.Y, level)), part), Parameters.MinElevation, Parameters.MaxElevation);
        if (level > 0.1f)
            yaw = Rotations.WrapDegrees(yaw + (VectorMath.DeltaAngle(float.RadiansToDegrees(MathF.Atan2(way.X, way.Z)), yaw) * part));
    }

    /// <returns>How far the eyes are from where they would be.</returns>
    Vector3 Kneel(float seconds)
    {
        kneeling = Math.Clamp(kneeling + (seconds / SecondsToKneel * (work == null ? -1 : 1)), 0, 1);
        return Bow * (kneeling * kneeling * (3 - (2 * kneeling)));
    }
}
