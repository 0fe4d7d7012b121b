using System.Numerics;

namespace Quorvane.Engine;

/// <summary>A box along the axes.</summary>
public readonly record struct Bounds(Vector3 Least, Vector3 Greatest)
{
    public Vector3 Centre => (Least + Greatest) / 2;

    public Vector3 Size => Greatest - Least;

    public static Bounds Around(ReadOnlySpan<Vector3> points)
    {
        if (points.IsEmpty)
            return default;
        Vector3 least = points[0];
        Vector3 greatest = points[0];
        foreach (Vector3 point in points)
        {
            least = Vector3.Min(least, point);
            greatest = Vector3.Max(greatest, point);
        }

        return new Bounds(least, greatest);
    }

    public static Bounds FromCentre(Vector3 centre, Vector3 size) => new(centre - (size / 2), centre + (size / 2));

    public Bounds Grown(float by) => new(Least - new Vector3(by), Greatest + new Vector3(by));

    public bool Contains(Vector3 point) => Vector3.Clamp(point, Least, Greatest) == point;

    public bool Touches(in Bounds other) =>
        Vector3.Min(Greatest, other.Greatest) is var end && Vector3.Max(Least, other.Least) is var start
        && start.X <= end.X && start.Y <= end.Y && start.Z <= end.Z;

    /// <summary>Whether a line from a point, as long as a way, runs through the box or ends in it.</summary>
    public bool IsCrossed(Vector3 from, Vector3 way)
    {
        // Along an edge the division gives no number; clamped, that counts as crossed.
        Vector3 first = (Least - from) / way, second = (Greatest - from) / way;
        Vector3 enters = Vector3.Min(first, second), leaves = Vector3.Max(first, second);
        return !(MathF.Max(enters.X, MathF.Max(enters.Y, MathF.Max(enters.Z, 0))) > MathF.Min(leaves.X, MathF.Min(leaves.Y, MathF.Min(leaves.Z, 1))));
    }

    /// <summary>The point of the box that lies nearest.</summary>
    public Vector3 Nearest(Vector3 point) => Vector3.Clamp(point, Least, Greatest);

    /// <summary>The box around this one after it was moved by a matrix.</summary>
    public Bounds Transformed(in Matrix4x4 matrix)
    {
        Vector3 half = Size / 2;
        Vector3 centre = Vector3.Transform(Centre, matrix);
        var reach = new Vector3(
            (MathF.Abs(matrix.M11) * half.X) + (MathF.Abs(matrix.M21) * half.Y) + (MathF.Abs(matrix.M31) * half.Z),
            (MathF.Abs(matrix.M12) * half.X) + (MathF.Abs(matrix.M22) * half.Y) + (MathF.Abs(matrix.M32) * half.Z),
            (MathF.Abs(matrix.M13) * half.X) + (MathF.Abs(matrix.M23) * half.Y) + (MathF.Abs(matrix.M33) * half.Z));
        return new Bounds(centre - reach, centre + reach);
    }
}
