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

    /// <summary>Shows a strip with a part of the texture along it.</summary>
    /// <param name="quad">Its number.</param>
    /// <param name="eye">Places are as it sees them: to the right, up and forward.</param>
    /// <param name="fromAside">From the middle of the first end to its upper edge.</param>
    /// <param name="least">In the texture: the lower edge of the first end. The greatest is the other end's upper edge.</param>
    public void SetStrip(int quad, Transform eye, Vector3 from, Vector3 fromAside, Vector3 to, Vector3 toAside, Vector2 least, Vector2 greatest)
    {
        ArgumentNullException.ThrowIfNull(eye);
        Span<Vector3> corners = Vertices.AsSpan(quad * Corners, Corners);
        (corners[0], corners[1], corners[2], corners[3]) = (eye.Point(from - fromAside), eye.Point(to + toAside), eye.Point(to - toAside), eye.Point(from + fromAside));
        Span<Vector2> picture = Coordinates.AsSpan(quad * Corners, Corners);
        (picture[0], picture[1], picture[2], picture[3]) = (least, greatest, new Vector2(greatest.X, least.Y), new Vector2(least.X, greatest.Y));
    }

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
