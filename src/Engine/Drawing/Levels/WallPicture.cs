using System.Numerics;
using System.Runtime.Intrinsics;

namespace Quorvane.Engine;

/// <summary>
/// How near a level's <see cref="LargeFace">large faces</see> are before the eye, in a coarse picture: a face counts in the fields that it fills. What
/// lies behind that in all its own fields can't be seen. A graphics card finds that out by itself, for each pixel; without one, the triangles and soldiers
/// behind the houses took a tenth of a frame.
/// </summary>
sealed class WallPicture
{
    const int Columns = 160, Rows = 90;

    /// <summary>Square metres of a face, seen straight from one metre away. What looks smaller hides little.</summary>
    const float LeastSize = 0.003f;

    /// <summary>So that nothing is hidden by rounding: in fields, and as a share of the distance.</summary>
    const float Margin = 0.01f, Slack = 1.0005f;

    /// <summary>One over the distance along the view, which changes evenly over a face; 0 where none is. From the left, the highest row first.</summary>
    readonly float[] nearness = new float[Columns * Rows];

    /// <summary>Where a face begins and ends on the lines between the rows.</summary>
    readonly float[] lefts = new float[Rows + 1], rights = new float[Rows + 1];

    Matrix4x4 toFields;
    int firstColumn, endColumn, firstRow, endRow;

    /// <summary>Metres. What is nearer isn't drawn, and hides nothing.</summary>
    float nearEnd;

    /// <param name="faces">Of the level.</param>
    /// <param name="seen">From the eye's place: only these can hide something that is seen from there, too.</param>
    /// <param name="camera">Where the eye is.</param>
    /// <param name="toClip">Of that camera.</param>
    /// <param name="open">The part of the picture that is shown, in shares of it.</param>
    public void Draw(ReadOnlySpan<LargeFace> faces, SeenTriangles seen, Camera camera, in Matrix4x4 toClip, in PixelArea open)
    {
        (firstColumn, endColumn) = ((int)(open.Left * Columns), (int)MathF.Ceiling(open.Right * Columns));
        (firstRow, endRow) = ((int)(open.Top * Rows), (int)MathF.Ceiling(open.Bottom * Rows));
        Vector3 eye = camera.Transform.Position;
        nearEnd = camera.Near;
        toFields = toClip * new Matrix4x4(Columns / 2f, 0, 0, 0, 0, -Rows / 2f, 0, 0, 0, 0, 1, 0, Columns / 2f, Rows / 2f, 0, 1);
        Array.Clear(nearness);
        Span<Vector4> corners = stackalloc Vector4[LargeFace.MostCorners], cut = stackalloc Vector4[LargeFace.MostCorners + 1];
        foreach (ref readonly LargeFace face in faces)
        {
            Vector3 way = eye - face.Centre;
            float height = Vector3.Dot(way, face.Normal), squared = way.LengthSquared();
            if (height * face.Area < LeastSize * squared * MathF.Sqrt(squared) || !seen.Has(face.Triangle))
                continue;
            for (int i = 0; i < face.Corners.Length; i++)
                corners[i] = Vector4.Transform(new Vector4(face.Corners[i], 1), toFields);
            int count = CutOffNear(corners[..face.Corners.Length], cut);
            if (count > 0)
                Fill(cut[..count]);
        }
    }

    /// <summary>Whether nothing of a triangle is to be seen, also because it is beside the picture or behind the eye.</summary>
    public bool Hides((Vector3 A, Vector3 B, Vector3 C) triangle)
    {
        var (a, b, c) = triangle;
        return Hides(Find(Vector128.Create(a.X, b.X, c.X, c.X), Vector128.Create(a.Y, b.Y, c.Y, c.Y), Vector128.Create(a.Z, b.Z, c.Z, c.Z)));
    }

    /// <summary>Whether nothing in a box is to be seen, also because it is beside the picture or behind the eye.</summary>
    public bool Hides(in Bounds box)
    {
        Vector128<float> x = Vector128.Create(box.Least.X, box.Greatest.X, box.Least.X, box.Greatest.X);
        Vector128<float> y = Vector128.Create(box.Least.Y, box.Least.Y, box.Greatest.Y, box.Greatest.Y);
        FourCorners a = Find(x, y, Vector128.Create(box.Least.Z)), b = Find(x, y, Vector128.Create(box.Greatest.Z));
        return Hides(new FourCorners(
            Vector128.Min(a.Least, b.Least), Vector128.Max(a.Greatest, b.Greatest),
            Vector128.Min(a.Highest, b.Highest), Vector128.Max(a.Lowest, b.Lowest),
            Vector128.Min(a.Nearest, b.Nearest), Vector128.Max(a.Farthest, b.Farthest)));
    }

    /// <summary>Where four corners are in the picture: a vector has one number of each.</summary>
    FourCorners Find(Vector128<float> x, Vector128<float> y, Vector128<float> z)
    {
        Vector128<float> distance = (x * toFields.M14) + (y * toFields.M24) + (z * toFields.M34) + Vector128.Create(toFields.M44);
        Vector128<float> column = ((x * toFields.M11) + (y * toFields.M21) + (z * toFields.M31) + Vector128.Create(toFields.M41)) / distance;
        Vector128<float> row = ((x * toFields.M12) + (y * toFields.M22) + (z * toFields.M32) + Vector128.Create(toFields.M42)) / distance;
        return new FourCorners(column, column, row, row, distance, distance);
    }

    bool Hides(in FourCorners corners)
    {
        float nearest = LeastOf(corners.Nearest);
        if (nearest < nearEnd)
            return GreatestOf(corners.Farthest) < nearEnd;
        int left = (int)Math.Max(LeastOf(corners.Least) - Margin, firstColumn), right = (int)Math.Min(GreatestOf(corners.Greatest) + Margin + 1, endColumn);
        int top = (int)Math.Max(LeastOf(corners.Highest) - Margin, firstRow), bottom = (int)Math.Min(GreatestOf(corners.Lowest) + Margin + 1, endRow);
        float enough = Slack / nearest;
        for (int row = top; row < bottom; row++)
        {
            for (int field = (row * Columns) + left; field < (row * Columns) + right; field++)
            {
                if (nearness[field] <= enough)
                    return false;
            }
        }

        return true;
    }

    static float LeastOf(Vector128<float> numbers)
    {
        Vector128<float> halves = Vector128.Min(numbers, Vector128.Shuffle(numbers, Vector128.Create(2, 3, 0, 1)));
        return Math.Min(halves[0], halves[1]);
    }

    static float GreatestOf(Vector128<float> numbers) => -LeastOf(-numbers);

    /// <returns>How many corners are left.</returns>
    int CutOffNear(ReadOnlySpan<Vector4> corners, Span<Vector4> cut)
    {
        int count = 0;
        for (int i = 0; i < corners.Length; i++)
        {
            Vector4 from = corners[i], to = corners[(i + 1) % corners.Length];
            if (from.W > nearEnd)
                cut[count++] = from;
            if ((from.W > nearEnd) != (to.W > nearEnd))
                cut[count++] = Vector4.Lerp(from, to, (nearEnd - from.W) / (to.W - from.W));
        }

        return count;
    }

    void Fill(Span<Vector4> corners)
    {
        float top = float.PositiveInfinity, bottom = float.NegativeInfinity;
        foreach (ref Vector4 corner in corners)
        {
            corner = new Vector4(corner.X / corner.W, corner.Y / corner.W, 1 / corner.W, 0);
            top = Math.Min(top, corner.Y);
            bottom = Math.Max(bottom, corner.Y);
        }

        int first = (int)MathF.Ceiling(Math.Max(top, 0)), last = (int)MathF.Floor(Math.Min(bottom, Rows));
        if (first >= last)
            return;
        lefts.AsSpan(first, last - first + 1).Fill(float.PositiveInfinity);
        rights.AsSpan(first, last - first + 1).Fill(float.NegativeInfinity);
        Vector3 normal = default;
        for (int i = 0; i < corners.Length; i++)
        {
            Vector4 from = corners[i], to = corners[(i + 1) % corners.Length];
            normal += Vector3.Cross(from.AsVector3(), to.AsVector3());
            if (from.Y > to.Y)
                (from, to) = (to, from);
            float lean = (to.X - from.X) / (to.Y - from.Y);
            int end = (int)MathF.Floor(Math.Min(to.Y, last));
            for (int line = (int)MathF.Ceiling(Math.Max(from.Y, first)); line <= end; line++)
            {
                float x = from.X + ((line - from.Y) * lean);
                lefts[line] = Math.Min(lefts[line], x);
                rights[line] = Math.Max(rights[line], x);
            }
        }

        // How nearness changes from field to field. Within one, the farthest corner counts.
        float across = -normal.X / normal.Z, down = -normal.Y / normal.Z;
        float start = corners[0].Z - (corners[0].X * across) - (corners[0].Y * down) + Math.Min(across, 0) + Math.Min(down, 0);
        for (int row = first; row < last; row++)
        {
            float left = Math.Max(Math.Max(lefts[row], lefts[row + 1]) + Margin, 0), right = Math.Min(Math.Min(rights[row], rights[row + 1]) - Margin, Columns);
            for (int column = (int)MathF.Ceiling(left); column < (int)right; column++)
            {
                ref float field = ref nearness[(row * Columns) + column];
                field = Math.Max(field, start + (row * down) + (column * across));
            }
        }
    }

    /// <summary>Of what lies around them. All but the distances are in fields.</summary>
    readonly record struct FourCorners(
        Vector128<float> Least, Vector128<float> Greatest, Vector128<float> Highest, Vector128<float> Lowest, Vector128<float> Nearest, Vector128<float> Farthest);
}
