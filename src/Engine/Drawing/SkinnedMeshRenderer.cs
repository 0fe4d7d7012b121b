using System.Numerics;

namespace Quorvane.Engine;

/// <summary>Shows a mesh that bones bend. Bones are scene objects: an animator moves them, and any code may after it.</summary>
public sealed class SkinnedMeshRenderer : Renderer
{
    /// <summary>The mesh reaches so far beyond its bones, in metres: helmets, bags, fingers.</summary>
    const float Reach = 0.4f;

    readonly Vector4[] palette = new Vector4[MostBones * 3];

    /// <summary>As many as the shader has room for.</summary>
    public const int MostBones = 32;

    public Skeleton? Skeleton { get; set; }

    /// <summary>The object of each bone, in the skeleton's order.</summary>
    public Transform[]? Bones { get; set; }

    /// <summary>The same with about half of the triangles, for some metres away: nobody sees the others from there. Null uses <see cref="Renderer.Mesh"/>.</summary>
    public ModelMesh? MiddleMesh { get; set; }

    /// <summary>A simpler mesh on the same bones, for the distance and for shadows. Null uses <see cref="Renderer.Mesh"/>.</summary>
    public ModelMesh? FarMesh { get; set; }

    public override Bounds Bounds
    {
        get
        {
            Vector3 least = LightPoint, greatest = least;
            foreach (Transform bone in Bones.AsSpan())
            {
                Vector3 position = bone.Position;
                least = Vector3.Min(least, position);
                greatest = Vector3.Max(greatest, position);
            }

            return new Bounds(least, greatest).Grown(Reach);
        }
    }

    internal override Vector3 LightPoint => Bones is { Length: > 0 } ? Bones[0].Position : Transform.Position;

    /// <summary>Corners as the bones bend them, in the world. For tests and rare questions; the graphics card does it for drawing.</summary>
    public Vector3[] BendPositions()
    {
        if (Mesh is not { Joints: { } joints, Weights: { } weights } mesh)
            return [];
        ReadOnlySpan<Vector4> rows = UpdatePalette();
        var bent = new Vector3[mesh.Positions.Length];
        for (int i = 0; i < bent.Length; i++)
        {
            var position = new Vector4(mesh.Positions[i], 1);
            for (int k = 0; k < 2; k++)
            {
                int bone = (int)(joints[i] >> (8 * k)) & 255;
                float weight = ((weights[i] >> (8 * k)) & 255) / 255f;
                bent[i] += weight * new Vector3(
                    Vector4.Dot(rows[bone * 3], position), Vector4.Dot(rows[(bone * 3) + 1], position), Vector4.Dot(rows[(bone * 3) + 2], position));
            }
        }

        return bent;
    }

    /// <summary>From the rest pose into the world: three rows for each bone, as the shader wants them.</summary>
    internal ReadOnlySpan<Vector4> UpdatePalette()
    {
        if (Skeleton == null || Bones == null)
            return [];
        int count = Math.Min(Bones.Length, MostBones);
        for (int i = 0; i < count; i++)
        {
            Matrix4x4 m = Skeleton.InverseBinds[i] * Bones[i].Matrix;
            palette[i * 3] = new Vector4(m.M11, m.M21, m.M31, m.M41);
            palette[(i * 3) + 1] = new Vector4(m.M12, m.M22, m.M32, m.M42);
            palette[(i * 3) + 2] = new Vector4(m.M13, m.M23, m.M33, m.M43);
        }

        return palette.AsSpan(0, count * 3);
    }
}
