using System.Numerics;

namespace Quorvane.Engine;

/// <summary>
/// Flat pictures in the world whose parts of the texture change while they are seen. All quads of one mesh are one draw call. They are not
/// lit, and hide nothing behind their transparent parts.
/// </summary>
public sealed class QuadMesh : Component
{
    /// <summary>Of a quad, in this order: lower left, upper right, lower right, upper left.</summary>
    public const int Corners = 4;

    public required Texture Texture { get; init; }

    /// <summary>Places in the world, four for each quad.</summary>
    public Vector3[] Vertices { get; private set; } = [];

    /// <summary>Places in the texture, from its lower left corner (0, 0) to its upper right (1, 1). A quad whose places are all 0 is not drawn.</summary>
    public Vector2[] Coordinates { get; private set; } = [];

    /// <summary>Makes room for so many quads, none of which is seen.</summary>
    public void SetCount(int quads) => (Vertices, Coordinates) = (new Vector3[quads * Corners], new Vector2[quads * Corners]);

    public override void OnEnabled() => World.Drawing.QuadMeshes.Add(this);

    public override void OnDisabled() => World.Drawing.QuadMeshes.Remove(this);

    internal void Write(SpriteList list)
    {
        list.Begin(Texture, SpriteBlend.Cover);
        Span<SpriteVertex> corners = stackalloc SpriteVertex[Corners];
        for (int i = 0; i < Vertices.Length; i += Corners)
        {
            if (Coordinates[i] == Coordinates[i + 1])
                continue;
            for (int k = 0; k < Corners; k++)
                corners[k] = new SpriteVertex(Vertices[i + k], Coordinates[i + k] with { Y = 1 - Coordinates[i + k].Y }, uint.MaxValue);
            list.Add([corners[0], corners[3], corners[1], corners[0], corners[1], corners[2]]);
        }
    }
}
