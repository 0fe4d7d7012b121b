using System.Numerics;

namespace Quorvane.Engine;

/// <summary>Rotations as angles in degrees: x is pitch (positive looks down), y is yaw (from +z towards +x), z is roll.</summary>
public static class Rotations
{
    /// <summary>Rolls first, then pitches, then turns.</summary>
    public static Quaternion FromAngles(Vector3 angles) => FromAngles(angles.X, angles.Y, angles.Z);

    public static Quaternion FromAngles(float pitch, float yaw, float roll = 0) =>
        Quaternion.CreateFromYawPitchRoll(float.DegreesToRadians(yaw), float.DegreesToRadians(pitch), float.DegreesToRadians(roll));

    /// <summary>The angles of a rotation: pitch from −90 to 90, the others from −180 to 180.</summary>
    public static Vector3 ToAngles(Quaternion q)
    {
        float sinPitch = 2 * ((q.W * q.X) - (q.Y * q.Z));
        if (MathF.Abs(sinPitch) > 0.99999f)
        {
            // Looking straight up or down: yaw and roll turn about the same axis, so all of it counts as yaw.
            float yaw = 2 * MathF.Atan2(q.Y, q.W);
            return new Vector3(MathF.CopySign(90, sinPitch), WrapDegrees(float.RadiansToDegrees(yaw)), 0);
        }

        return new Vector3(
            float.RadiansToDegrees(MathF.Asin(sinPitch)),
            float.RadiansToDegrees(MathF.Atan2(2 * ((q.W * q.Y) + (q.X * q.Z)), 1 - (2 * ((q.X * q.X) + (q.Y * q.Y))))),
            float.RadiansToDegrees(MathF.Atan2(2 * ((q.W * q.Z) + (q.X * q.Y)), 1 - (2 * ((q.X * q.X) + (q.Z * q.Z))))));
    }

    /// <summary>The rotation whose forward axis points along a direction. No direction gives no rotation.</summary>
    public static Quaternion Look(Vector3 forward, Vector3 up)
    {
        float length = forward.Length();
        if (length < 1e-8f)
            return Quaternion.Identity;
        forward /= length;
        Vector3 right = Vector3.Cross(up, forward);
        if (right.LengthSquared() < 1e-10f)
            right = Vector3.Cross(MathF.Abs(forward.Z) < 0.9f ? Vector3.UnitZ : Vector3.UnitX, forward);
        right = Vector3.Normalize(right);
        up = Vector3.Cross(forward, right);
        return Quaternion.Normalize(Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            right.X, right.Y, right.Z, 0,
            up.X, up.Y, up.Z, 0,
            forward.X, forward.Y, forward.Z, 0,
            0, 0, 0, 1)));
    }

    /// <summary>The same angle between −180 (not included) and 180.</summary>
    public static float WrapDegrees(float angle)
    {
        angle = MathF.IEEERemainder(angle, 360);
        return angle <= -180 ? angle + 360 : angle;
    }

    /// <summary>From one angle to another by the short way; the blend is clamped to 0…1.</summary>
    public static float BlendDegrees(float from, float to, float blend) =>
        from + (WrapDegrees(to - from) * Math.Clamp(blend, 0, 1));
}
