using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>Angles in degrees, and poses made of them.</summary>
public static class VectorMath
{
    /// <summary>Each component takes the short way; the blend is clamped to 0…1.</summary>
    public static Vector3 LerpAngles(Vector3 a, Vector3 b, float blend) => new(
        Rotations.BlendDegrees(a.X, b.X, blend),
        Rotations.BlendDegrees(a.Y, b.Y, blend),
        Rotations.BlendDegrees(a.Z, b.Z, blend));

    /// <summary>How far a is from b by the short way. Opposite directions have none, so the answer is 0.</summary>
    public static float DeltaAngle(float a, float b)
    {
        float delta = Rotations.WrapDegrees(a - b);
        return delta == 180 ? 0 : delta;
    }

    public static Vector3 DeltaAngles(Vector3 a, Vector3 b) => new(DeltaAngle(a.X, b.X), DeltaAngle(a.Y, b.Y), DeltaAngle(a.Z, b.Z));

    /// <summary>
    /// The angle between two directions, from −180 to 180: with the axis up, a turn to the right is negative. Opposite
    /// directions give −180.
    /// </summary>
    public static float SignedAngle(Vector3 from, Vector3 to, Vector3 axis)
    {
        float lengths = MathF.Sqrt(from.LengthSquared() * to.LengthSquared());
        if (lengths < 1e-15f)
            return 0;
        float angle = float.RadiansToDegrees(MathF.Acos(Math.Clamp(Vector3.Dot(from, to) / lengths, -1, 1)));
        return Vector3.Dot(Vector3.Cross(from, to), axis) < 0 ? angle : -angle;
    }

    /// <summary>Turns one direction into another by the short way. Their lengths don't matter.</summary>
    public static Quaternion TurnBetween(Vector3 from, Vector3 to)
    {
        Vector3 axis = Vector3.Cross(from, to);
        float length = axis.Length();
        return length < 1e-6f ? Quaternion.Identity : Quaternion.CreateFromAxisAngle(axis / length, MathF.Atan2(length, Vector3.Dot(from, to)));
    }

    /// <summary>The position goes straight, the angles take the short way; the blend is clamped to 0…1.</summary>
    public static PoseRecord LerpPose(PoseRecord a, PoseRecord b, float blend) =>
        new(Vector3.Lerp(a.Position, b.Position, Math.Clamp(blend, 0, 1)), LerpAngles(a.Angles, b.Angles, blend));
}
