using System.Numerics;

namespace Quorvane.Engine;

/// <summary>
/// The triangles of a level in the order in which they are drawn: by cell, then by the way that they face, the foremost first. Of triangles
/// that face one way, those hide the others from wherever one looks, and what they hide is then never lit.
/// </summary>
sealed class LevelTriangles
{
    /// <summary>Right, forward, left, back: whoever looks at a corner sees two neighbours of these. Then up and down.</summary>
    public const int Ways = 6;

    public const int AllSides = (1 << Ways) - 1;

    /// <summary>Of each side of each cell; the last number is that of all triangles.</summary>
    readonly int[] firsts;

    public LevelTriangles(ModelMesh[] cells)
    {
        firsts = new int[(cells.Length * Ways) + 1];
        Corners = new uint[cells.Sum(c => c.Indices.Length)];
        Positions = new Vector3[cells.Sum(c => c.Positions.Length)];   // not by SelectMany: see SeenSurface
        int corner = 0;
        uint firstVertex = 0;
        for (int i = 0; i < cells.Length; i++)
        {
            cells[i].Positions.CopyTo(Positions, firstVertex);
            Sort(cells[i], firstVertex, firsts.AsSpan(i * Ways, Ways), ref corner);
            firstVertex += (uint)cells[i].Positions.Length;
        }

        firsts[^1] = corner / 3;
    }

    /// <summary>Three for each triangle: numbers of the corners of all cells, one cell after the other.</summary>
    public uint[] Corners { get; }

    public Vector3[] Positions { get; }

    public int Count => firsts[^1];

    public int SideCount => firsts.Length - 1;

    /// <summary>The triangles of a cell that face one way.</summary>
    /// <param name="side">The cell's number times the number of ways, and the way.</param>
    public (int First, int End) Side(int side) => (firsts[side], firsts[side + 1]);

    public (Vector3 A, Vector3 B, Vector3 C) this[int triangle] =>
        (Positions[Corners[3 * triangle]], Positions[Corners[(3 * triangle) + 1]], Positions[Corners[(3 * triangle) + 2]]);

    void Sort(ModelMesh mesh, uint firstVertex, Span<int> sides, ref int corner)
    {
        var triangles = new List<(int Way, int Depth, int First)>();
        for (int i = 0; i < mesh.Indices.Length; i += 3)
        {
            Vector3 a = mesh.Positions[mesh.Indices[i]], b = mesh.Positions[mesh.Indices[i + 1]], c = mesh.Positions[mesh.Indices[i + 2]];
            Vector3 normal = Vector3.Cross(b - a, c - a);
            if (normal == Vector3.Zero)
                continue;   // a triangle without a surface faces nowhere
            int way = WayOf(normal);
            triangles.Add((way, DepthOf(a + b + c, way), i));
        }

        triangles.Sort();
        int next = 0;
        for (int way = 0; way < Ways; way++)
        {
            sides[way] = corner / 3;
            for (; next < triangles.Count && triangles[next].Way == way; next++)
            {
                for (int k = 0; k < 3; k++)
                    Corners[corner++] = firstVertex + mesh.Indices[triangles[next].First + k];
            }
        }
    }

    static int WayOf(Vector3 normal)
    {
        Vector3 size = Vector3.Abs(normal);
        if (size.Y > Math.Max(size.X, size.Z))
            return normal.Y > 0 ? 4 : 5;
        return size.X > size.Z ? (normal.X > 0 ? 0 : 2) : (normal.Z > 0 ? 1 : 3);
    }

    /// <summary>Less is further to the front. In whole centimetres, so that triangles in one plane stay in their order.</summary>
    /// <param name="sum">Of a triangle's corners.</param>
    static int DepthOf(Vector3 sum, int way)
    {
        float front = way switch { 0 => sum.X, 1 => sum.Z, 2 => -sum.X, 3 => -sum.Z, 4 => sum.Y, _ => -sum.Y };
        return -(int)MathF.Round(front * 100);
    }
}
