using System.Numerics;

namespace Quorvane.Engine;

/// <summary>The last step of painting: areas with textures become triangles, cut at masks.</summary>
public sealed partial class Painter
{
    const int MostCorners = 16;

    // Each keeps one side of a line: x and y are its direction, z its distance.
    readonly Vector3[] cuts = new Vector3[2];
    int cutCount;
    Matrix3x2 turn = Matrix3x2.Identity;

    void Quad(in PixelArea to, in PixelArea from, in PictureSource source, Color color)
    {
        if (to.IsEmpty)
            return;
        if (!IsUpright || cutCount > 0)
        {
            Span<TexturedCorner> corners =
            [
                new(new Vector2(to.Left, to.Top), new Vector2(from.Left, from.Top)),
                new(new Vector2(to.Right, to.Top), new Vector2(from.Right, from.Top)),
                new(new Vector2(to.Right, to.Bottom), new Vector2(from.Right, from.Bottom)),
                new(new Vector2(to.Left, to.Bottom), new Vector2(from.Left, from.Bottom)),
            ];
            Polygon(corners, source, color);
            return;
        }

        PixelArea seen = to.Cut(state.Clip);
        if (seen.IsEmpty)
            return;
        float perX = from.Width / to.Width, perY = from.Height / to.Height;
        float u0 = (from.Left + ((seen.Left - to.Left) * perX)) / source.Width;
        float u1 = (from.Right - ((to.Right - seen.Right) * perX)) / source.Width;
        float v0 = (from.Top + ((seen.Top - to.Top) * perY)) / source.Height;
        float v1 = (from.Bottom - ((to.Bottom - seen.Bottom) * perY)) / source.Height;

        Span<CanvasVertex> room = list.Take(6, source.Texture, source.Page, state.Mask);
        room[0] = new CanvasVertex(seen.Left, seen.Top, u0, v0, color);
        room[1] = new CanvasVertex(seen.Left, seen.Bottom, u0, v1, color);
        room[2] = new CanvasVertex(seen.Right, seen.Bottom, u1, v1, color);
        room[3] = room[0];
        room[4] = room[2];
        room[5] = new CanvasVertex(seen.Right, seen.Top, u1, v0, color);
    }

    void Polygon(ReadOnlySpan<TexturedCorner> corners, in PictureSource source, Color color)
    {
        Span<TexturedCorner> shape = stackalloc TexturedCorner[MostCorners];
        Span<TexturedCorner> next = stackalloc TexturedCorner[MostCorners];
        corners.CopyTo(shape);
        int count = corners.Length;
        for (int i = 0; i < cutCount; i++)
            count = KeepSide(ref shape, ref next, count, cuts[i]);
        if (!IsUpright)
        {
            for (int i = 0; i < count; i++)
                shape[i].At = Vector2.Transform(shape[i].At, turn);
        }

        PixelArea clip = state.Clip;
        count = KeepSide(ref shape, ref next, count, new Vector3(1, 0, -clip.Left));
        count = KeepSide(ref shape, ref next, count, new Vector3(-1, 0, clip.Right));
        count = KeepSide(ref shape, ref next, count, new Vector3(0, 1, -clip.Top));
        count = KeepSide(ref shape, ref next, count, new Vector3(0, -1, clip.Bottom));
        if (count < 3)
            return;

        var size = new Vector2(source.Width, source.Height);
        Span<CanvasVertex> room = list.Take((count - 2) * 3, source.Texture, source.Page, state.Mask);
        for (int i = 2; i < count; i++)
        {
            room[((i - 2) * 3) + 0] = Vertex(shape[0], size, color);
            room[((i - 2) * 3) + 1] = Vertex(shape[i - 1], size, color);
            room[((i - 2) * 3) + 2] = Vertex(shape[i], size, color);
        }
    }

    static CanvasVertex Vertex(in TexturedCorner corner, Vector2 size, Color color) =>
        new(corner.At.X, corner.At.Y, corner.From.X / size.X, corner.From.Y / size.Y, color);

    static int KeepSide(ref Span<TexturedCorner> shape, ref Span<TexturedCorner> next, int count, Vector3 line)
    {
        int kept = 0;
        for (int i = 0; i < count; i++)
        {
            TexturedCorner a = shape[i], b = shape[(i + 1) % count];
            float da = (a.At.X * line.X) + (a.At.Y * line.Y) + line.Z;
            float db = (b.At.X * line.X) + (b.At.Y * line.Y) + line.Z;
            if (da >= 0)
                next[kept++] = a;
            if (da >= 0 != db >= 0)
            {
                float t = da / (da - db);
                next[kept++] = new TexturedCorner(Vector2.Lerp(a.At, b.At, t), Vector2.Lerp(a.From, b.From, t));
            }
        }

        Span<TexturedCorner> old = shape;
        shape = next;
        next = old;
        return kept;
    }

    /// <summary>A corner on the screen and its place in the texture, both in pixels.</summary>
    struct TexturedCorner(Vector2 at, Vector2 from)
    {
        public Vector2 At = at;
        public Vector2 From = from;
    }
}
