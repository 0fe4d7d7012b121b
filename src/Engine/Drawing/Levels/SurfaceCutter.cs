using System.Numerics;

namespace Quorvane.Engine;

/// <summary>Cuts flat squares out of one face of a level's surface, so that marks end where it ends: none lies on a pane and its frame.</summary>
sealed class SurfaceCutter
{
    /// <summary>Metres between the square and a face that is nearly parallel to it.</summary>
    const float Reach = 0.05f;

    /// <summary>Metres between the square's centre and the plane of a triangle that still belongs to the same face.</summary>
    const float Thickness = 0.008f;

    /// <summary>Metres. What lies so little before a triangle is no coat on it.</summary>
    const float SameFace = 0.0005f;

    /// <summary>What bullets hit may be simpler than what is seen, and lean by up to 60 degrees against it.</summary>
    const float LeastFacing = 0.5f;

    /// <summary>Three corners and one more for each side that cuts.</summary>
    const int MostCorners = 7;

    readonly List<Vector3> found = [];

    /// <summary>Finds the triangles of the surface inside a square.</summary>
    /// <param name="surface">Of the level.</param>
    /// <param name="centre">Of the square, on the surface.</param>
    /// <param name="halfRight">From the centre to the right edge.</param>
    /// <param name="halfUp">From the centre to the upper edge.</param>
    /// <returns>Three corners for each; they are overwritten by the next call.</returns>
    public List<Vector3> Cut(ReadOnlySpan<ModelMesh> surface, Vector3 centre, Vector3 halfRight, Vector3 halfUp)
    {
        found.Clear();
        Vector3 outwards = Vector3.Normalize(Vector3.Cross(halfUp, halfRight));
        var (right, up) = (halfRight / halfRight.LengthSquared(), halfUp / halfUp.LengthSquared());
        Vector3 extent = Vector3.Abs(halfRight) + Vector3.Abs(halfUp) + (Vector3.Abs(outwards) * Reach);
        var around = new Bounds(centre - extent, centre + extent);
        Span<Vector3> corners = stackalloc Vector3[MostCorners];
        foreach (ModelMesh cell in surface)
        {
            if (!cell.Bounds.Touches(around))
                continue;
            Vector3[] positions = cell.Positions;
            ushort[] indices = cell.Indices;
            for (int i = 0; i < indices.Length; i += 3)
            {
                Vector3 a = positions[indices[i]], b = positions[indices[i + 1]], c = positions[indices[i + 2]];
                if (!around.Touches(new Bounds(Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)))))
                    continue;
                Vector3 normal = Vector3.Cross(b - a, c - a);
                float length = normal.Length();
                if (Vector3.Dot(normal, outwards) < LeastFacing * length || MathF.Abs(Vector3.Dot(centre - a, normal)) > Thickness * length)
                    continue;
                (corners[0], corners[1], corners[2]) = (a - centre, b - centre, c - centre);
                int count = 3;
                Keep(corners, ref count, right, 1);
                Keep(corners, ref count, -right, 1);
                Keep(corners, ref count, up, 1);
                Keep(corners, ref count, -up, 1);
                if (count < 3 || MathF.Abs(Vector3.Dot(corners[0], outwards)) > Reach)
                    continue;
                for (int k = 2; k < count; k++)
                {
                    found.Add(centre + corners[0]);
                    found.Add(centre + corners[k - 1]);
                    found.Add(centre + corners[k]);
                }
            }
        }

        LeaveOutCoats(outwards);
        return found;
    }

    /// <summary>
    /// Paint lies some millimetres before its wall. A mark on each of them was nearly black, so it is cut out of the wall alone, where it is whole,
    /// and lies as high as the paint.
    /// </summary>
    void LeaveOutCoats(Vector3 outwards)
    {
        float highest = 0;
        for (int i = found.Count - 3; i >= 0; i -= 3)
        {
            float height = HeightAboveOthers((found[i] + found[i + 1] + found[i + 2]) / 3);
            if (height == 0)
                continue;
            highest = Math.Max(highest, height);
            found.RemoveRange(i, 3);
        }

        for (int i = 0; i < found.Count && highest > 0; i++)
            found[i] += outwards * highest;
    }

    /// <summary>Metres from a place down to the farthest triangle that lies right below it, or 0.</summary>
    float HeightAboveOthers(Vector3 place)
    {
        float highest = 0;
        for (int i = 0; i < found.Count; i += 3)
        {
            Vector3 a = found[i], b = found[i + 1], c = found[i + 2], normal = Vector3.Cross(b - a, c - a);
            if (Vector3.Dot(Vector3.Cross(b - a, place - a), normal) < 0 || Vector3.Dot(Vector3.Cross(c - b, place - b), normal) < 0
                || Vector3.Dot(Vector3.Cross(a - c, place - c), normal) < 0)
                continue;
            float height = Vector3.Dot(place - a, normal) / normal.Length();
            highest = height > SameFace ? Math.Max(highest, height) : highest;
        }

        return highest;
    }

    /// <summary>Cuts off the part of a polygon that lies farther than a limit along a way.</summary>
    static void Keep(Span<Vector3> corners, ref int count, Vector3 way, float limit)
    {
        Span<Vector3> kept = stackalloc Vector3[MostCorners + 1];
        int keptCount = 0;
        for (int i = 0; i < count; i++)
        {
            Vector3 from = corners[i], to = corners[(i + 1) % count];
            float fromBeyond = Vector3.Dot(from, way) - limit, toBeyond = Vector3.Dot(to, way) - limit;
            if (fromBeyond <= 0)
                kept[keptCount++] = from;
            if (fromBeyond <= 0 != toBeyond <= 0)
                kept[keptCount++] = Vector3.Lerp(from, to, fromBeyond / (fromBeyond - toBeyond));
        }

        count = Math.Min(keptCount, MostCorners);
        kept[..count].CopyTo(corners);
    }
}
