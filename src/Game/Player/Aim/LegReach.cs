using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>Bends a leg so that its foot is where it should be, as far as the leg reaches.</summary>
static class LegReach
{
    /// <summary>A leg that is quite straight has no direction in which it would bend.</summary>
    const float LeastBend = 0.02f;

    public static void Put(Transform thigh, Transform calf, Transform foot, Vector3 ankle, Quaternion sole)
    {
        Vector3 hip = thigh.Position, knee = calf.Position;
        Vector3 upper = knee - hip, lower = foot.Position - knee;
        Vector3 axis = Vector3.Cross(upper, lower);
        float a = upper.Length(), b = lower.Length();
        if (axis.Length() < LeastBend * a * b)
            return;
        float length = Math.Clamp(Vector3.Distance(ankle, hip), MathF.Abs(a - b), (a + b) * 0.999f);
        float inside = MathF.Acos(Math.Clamp(((a * a) + (b * b) - (length * length)) / (2 * a * b), -1, 1));
        float bend = MathF.Acos(Math.Clamp(Vector3.Dot(upper, lower) / (a * b), -1, 1));
        calf.Rotation = Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), MathF.PI - inside - bend) * calf.Rotation;
        thigh.Rotation = VectorMath.TurnBetween(foot.Position - hip, ankle - hip) * thigh.Rotation;
        foot.Rotation = sole;
    }
}
