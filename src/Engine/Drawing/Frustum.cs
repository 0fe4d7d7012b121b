using System.Numerics;

namespace Quorvane.Engine;

/// <summary>The six planes around what a camera sees. Their normals point inwards.</summary>
public readonly struct Frustum
{
    readonly Planes planes;

    /// <param name="toClip">From the world into clip space, for row vectors.</param>
    public Frustum(in Matrix4x4 toClip)
    {
        Matrix4x4 m = Matrix4x4.Transpose(toClip);
        Vector4 x = new(m.M11, m.M12, m.M13, m.M14);
        Vector4 y = new(m.M21, m.M22, m.M23, m.M24);
        Vector4 z = new(m.M31, m.M32, m.M33, m.M34);
        Vector4 w = new(m.M41, m.M42, m.M43, m.M44);
        planes[0] = w + x;
        planes[1] = w - x;
        planes[2] = w + y;
        planes[3] = w - y;
        planes[4] = w + z;
        planes[5] = w - z;
    }

    /// <summary>False only if the box is surely out of sight.</summary>
    public bool Touches(in Bounds box)
    {
        for (int i = 0; i < 6; i++)
        {
            Vector4 plane = planes[i];
            var farthest = new Vector4(
                plane.X > 0 ? box.Greatest.X : box.Least.X,
                plane.Y > 0 ? box.Greatest.Y : box.Least.Y,
                plane.Z > 0 ? box.Greatest.Z : box.Least.Z,
                1);
            if (Vector4.Dot(plane, farthest) < 0)
                return false;
        }

        return true;
    }

    [System.Runtime.CompilerServices.InlineArray(6)]
    struct Planes
    {
        Vector4 first;
    }
}
