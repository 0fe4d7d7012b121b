/*
 * Checks that simplification merges flat areas of one colour without moving a fold, a colour
 * border or a tiny separate patch. FoldedSheet builds a mesh of 146 triangles, and the test sums
 * the area of what is left by colour and normal. A flat region keeps its area however it is cut
 * up, so the sums show whether its outline held, which a triangle count can't.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Models;

public class MeshSimplifierTests
{
    const int Columns = 12, Rows = 6;
    const uint Red = 0xFF2020E0, Blue = 0xFFE02020;

    /// <summary>A sheet that is folded in the middle, red above and blue below, with a buckle on it.</summary>
    [Fact]
    public void Folds_colours_and_small_things_stay_where_they_are()
    {
        ModelMesh simple = MeshSimplifier.Simplify(FoldedSheet(), 0.02f);

        var areas = new Dictionary<(uint Color, Vector3 Normal), float>();
        for (int i = 0; i < simple.Indices.Length; i += 3)
        {
            Vector3 a = simple.Positions[simple.Indices[i]], b = simple.Positions[simple.Indices[i + 1]], c = simple.Positions[simple.Indices[i + 2]];
            Vector3 across = Vector3.Cross(b - a, c - a);
            Vector3 normal = Vector3.Normalize(across);
            uint color = simple.Colors![simple.Indices[i]];
            Assert.Equal(color, simple.Colors[simple.Indices[i + 2]]);
            // Rounding to two decimals puts triangles of the same plane under one key despite
            // small float errors.
            var key = (color, new Vector3(MathF.Round(normal.X, 2), MathF.Round(normal.Y, 2), MathF.Round(normal.Z, 2)));
            areas[key] = areas.GetValueOrDefault(key) + (across.Length() / 2);
        }

        Assert.InRange(simple.Indices.Length / 3, 10, 24);   // of 146
        // Two colours on two sides of the fold make four regions of 12 * 6 / 4 = 18 each; the
        // buckle of 0.02 * 0.02 is the fifth.
        Assert.Equal(5, areas.Count);
        Assert.Equal(4, areas.Count(static area => MathF.Abs(area.Value - (Columns * Rows / 4f)) < 0.001f));
        Assert.Contains(areas.Values, static area => MathF.Abs(area - 0.0004f) < 1e-6f);
    }

    static ModelMesh FoldedSheet()
    {
        var positions = new List<Vector3>();
        var colors = new List<uint>();
        var indices = new List<ushort>();
        for (int x = 0; x < Columns; x++)
        {
            for (int y = 0; y < Rows; y++)
                AddSquare(Place(x, y), Place(x + 1, y) - Place(x, y), Vector3.UnitY, y < Rows / 2 ? Blue : Red);
        }

        AddSquare(new Vector3(1.5f, 1.5f, -0.01f), new Vector3(0.02f, 0, 0), new Vector3(0, 0.02f, 0), 0xFF20E0E0);
        return new ModelMesh("Sheet", [.. positions], [.. indices]) { Colors = [.. colors] };

        // Column 8 lies at (6, y, 2): the first six columns run along x, the rest along z.
        static Vector3 Place(int x, int y) => new(Math.Min(x, Columns / 2), y, Math.Max(0, x - (Columns / 2)));

        void AddSquare(Vector3 corner, Vector3 right, Vector3 up, uint color)
        {
            int first = positions.Count;
            // Squares share no vertices, so colours meet without blending; 73 squares need 292
            // vertices, well within ushort.
            positions.AddRange([corner, corner + right, corner + right + up, corner + up]);
            colors.AddRange([color, color, color, color]);
            foreach (int i in (ReadOnlySpan<int>)[0, 1, 2, 0, 2, 3])
                indices.Add((ushort)(first + i));
        }
    }
}
