using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Inventory;

/// <summary>
/// The ground before which a thing is looked at: flat triangles, as all of the world is made of, over the light of its rarity. It is a mesh
/// and no picture, so it is sharp on every screen and there in the first frame.
/// </summary>
static class FacetWall
{
    const float Cell = 150;
    const float Disorder = 0.62f;
    const float Strength = 0.09f * 0.9f;

    static readonly Vector3 Dark = new(4, 10, 16);

    /// <summary>Colours of the ground, from 0 to 255.</summary>
    static readonly Vector3 Night = new(11, 20, 29);

    /// <param name="size">In canvas units, which the mesh has too. Its middle is at the origin, and it looks along −z.</param>
    /// <param name="color">Of the rarity.</param>
    /// <param name="share">Of that colour in the plain ground.</param>
    /// <param name="light">How strong the light is in its middle.</param>
    public static ModelMesh Build(Vector2 size, Color color, float share, float light)
    {
        var random = new Random(13);
        int columns = (int)MathF.Ceiling(size.X / Cell) + 1, rows = (int)MathF.Ceiling(size.Y / Cell) + 1;
        var corners = new Vector2[(columns + 1) * (rows + 1)];
        for (int i = 0; i < corners.Length; i++)
        {
            var jitter = new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f);
            corners[i] = (new Vector2((i % (columns + 1)) - 0.5f, (i / (columns + 1)) - 0.5f) + (jitter * Disorder)) * Cell;
        }

        var hue = new Vector3(color.R, color.G, color.B);
        Vector3 ground = Vector3.Lerp(Night, hue, share);
        var positions = new List<Vector3>();
        var colors = new List<uint>();
        for (int y = 0; y < rows; y++)
        {
            for (int x = 0; x < columns; x++)
            {
                int at = (y * (columns + 1)) + x;
                (int a, int b, int c, int d) = (at, at + 1, at + columns + 2, at + columns + 1);
                bool isFalling = random.Next(2) == 0;
                AddTriangle(a, b, isFalling ? c : d);
                AddTriangle(isFalling ? a : b, c, d);
            }
        }

        return new ModelMesh("Facets", [.. positions], [.. Enumerable.Range(0, positions.Count).Select(static i => (ushort)i)]) { Colors = [.. colors] };

        void AddTriangle(int a, int b, int c)
        {
            float shade = random.NextSingle() - 0.5f;
            (Vector3 tone, float cover) = shade < 0 ? (Dark, -shade * 2 * Strength * 1.7f) : (new Vector3(255), shade * 2 * Strength);
            foreach (Vector2 corner in (Vector2[])[corners[a], corners[b], corners[c]])
            {
                // The light is an ellipse a little right of the middle, where the thing hangs.
                Vector2 part = ((corner / size) - new Vector2(0.56f, 0.46f)) / new Vector2(0.62f, 0.76f);
                Vector3 lit = Vector3.Lerp(ground, hue, light * Math.Clamp(1 - part.Length(), 0, 1));
                Vector3 shown = Vector3.Lerp(lit, tone, cover);
                positions.Add(new Vector3(corner.X - (size.X / 2), (size.Y / 2) - corner.Y, 0));
                colors.Add((uint)shown.X | (uint)shown.Y << 8 | (uint)shown.Z << 16 | 0xFF000000);
            }
        }
    }
}
