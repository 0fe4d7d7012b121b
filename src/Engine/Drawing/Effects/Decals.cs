using System.Numerics;

namespace Quorvane.Engine;

/// <summary>
/// Marks on the level, such as bullet holes: cut out of its surface, and multiplied with it, so that they share its light and end at
/// its edges. When there are too many, the oldest go. Where one is already, there comes no second.
/// </summary>
public sealed class Decals
{
    /// <summary>Metres towards the eye: so little hides no step, and is enough to lie on top.</summary>
    const float Lift = 0.01f;

    /// <summary>Without a level, marks are whole squares, and what bullets hit may lie some centimetres behind what is seen.</summary>
    const float LiftOfSquares = 0.14f;

    /// <summary>Metres by which a surface may lie elsewhere than where bullets hit it.</summary>
    const float Coarseness = 0.3f;

    /// <summary>
    /// As parts of a mark's size: nearer to its middle there is no other. Marks that lie on each other would multiply the wall again and
    /// again, until a wall that somebody empties a magazine at shines. The first one stays, so that a burst leaves the whole way that it
    /// climbed; if each mark took the place of the one before, only the last would remain of it.
    /// </summary>
    const float Apart = 0.45f;

    /// <summary>Metres. A mark with this many newer ones so near fades: a wall that was fought at for minutes would be all holes.</summary>
    const float Near = 1;

    const int MostNewerNear = 5;

    const float LeastSeconds = 4;
    const float SecondsToFade = 1.5f;

    readonly WorldDrawing drawing;
    readonly SurfaceCutter cutter = new();
    readonly Decal[] decals = new Decal[256];
    int next;

    internal Decals(WorldDrawing drawing) => this.drawing = drawing;

    /// <summary>Of which most marks are parts. Whoever names it before the first of them spares that frame its way into graphics memory.</summary>
    public Texture? Picture { get; set; }

    /// <summary>Adds a mark. It lies on the surface, turned by an angle.</summary>
    /// <param name="sprite">A picture, or a part of one.</param>
    /// <param name="position">A point on the surface.</param>
    /// <param name="normal">Points out of the surface.</param>
    /// <param name="size">Width and height in metres.</param>
    /// <param name="degrees">Turn about the normal.</param>
    public void Add(PictureSprite sprite, Vector3 position, Vector3 normal, float size, float degrees, Color color)
    {
        if (IsMarked(position, size * Apart))
            return;
        foreach (ref Decal old in decals.AsSpan())
            old.NewerNear += Vector3.DistanceSquared(old.Middle, position) < Near * Near ? 1 : 0;
        Quaternion flat = Rotations.Look(-normal, MathF.Abs(normal.Y) > 0.9f ? Vector3.UnitZ : Vector3.UnitY);
        flat *= Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(degrees));
        ref Decal decal = ref decals[next];
        next = (next + 1) % decals.Length;
        decal.Middle = position;
        decal.Texture = sprite.Texture;
        decal.Count = 0;
        decal.Age = 0;
        decal.NewerNear = 0;
        Vector3 halfRight = Vector3.Transform(Vector3.UnitX, flat) * size / 2, halfUp = Vector3.Transform(Vector3.UnitY, flat) * size / 2;
        SpritePart part = SpritePart.Of(sprite.Texture, sprite.Part);
        if (drawing.Level is { } level)
        {
            // Where nothing is seen, nothing is marked.
            decal.Lift = Lift;
            if (!level.TrySee(position + (normal * Coarseness), -normal, 2 * Coarseness, out Vector3 seen, out _))
                return;
            foreach (Vector3 corner in cutter.Cut(level.Cells, seen, halfRight, halfUp))
                decal.Add(corner, seen, halfRight, halfUp, part, color.Packed());
            return;
        }

        decal.Lift = LiftOfSquares;
        foreach (var (x, y) in (ReadOnlySpan<(int, int)>)[(-1, -1), (-1, 1), (1, 1), (-1, -1), (1, 1), (1, -1)])
            decal.Add(position + (halfRight * x) + (halfUp * y), position, halfRight, halfUp, part, color.Packed());
    }

    public void Clear()
    {
        foreach (ref Decal decal in decals.AsSpan())
            decal.Count = 0;
    }

    bool IsMarked(Vector3 position, float reach)
    {
        foreach (ref readonly Decal decal in decals.AsSpan())
        {
            if (decal.Count > 0 && Vector3.DistanceSquared(decal.Middle, position) < reach * reach)
                return true;
        }

        return false;
    }

    internal void Step(float seconds)
    {
        foreach (ref Decal decal in decals.AsSpan())
        {
            if (decal.Count == 0)
                continue;
            bool fades = decal.Age >= LeastSeconds;
            if (fades && decal.NewerNear < MostNewerNear)
                continue;
            decal.Age += seconds;
            if (fades)
                decal.Fade(1 - ((decal.Age - LeastSeconds) / SecondsToFade));
        }
    }

    internal void Write(SpriteList list)
    {
        foreach (ref readonly Decal decal in decals.AsSpan())
        {
            if (decal.Count == 0)
                continue;
            list.Begin(decal.Texture!, SpriteBlend.Stain, decal.Lift);
            list.Add(decal.Vertices.AsSpan(0, decal.Count));
        }
    }

    /// <summary>Its place in memory is used again and again.</summary>
    struct Decal
    {
        public Vector3 Middle;
        public Texture? Texture;
        public SpriteVertex[]? Vertices;
        public int Count;
        public float Lift;
        public int NewerNear;

        /// <summary>Seconds. It stops where the mark would begin to fade, until there are enough newer ones.</summary>
        public float Age;

        public void Add(Vector3 corner, Vector3 centre, Vector3 halfRight, Vector3 halfUp, in SpritePart part, uint color)
        {
            Vertices ??= new SpriteVertex[12];
            if (Count == Vertices.Length)
                Array.Resize(ref Vertices, Count * 2);
            float x = (Vector3.Dot(corner - centre, halfRight) / halfRight.LengthSquared() / 2) + 0.5f;
            float y = (Vector3.Dot(corner - centre, halfUp) / halfUp.LengthSquared() / 2) + 0.5f;
            var place = new Vector2(float.Lerp(part.Left, part.Right, x), float.Lerp(part.Bottom, part.Top, y));
            Vertices[Count++] = new SpriteVertex(corner, place, color);
        }

        /// <param name="strength">From 1 to 0, where nothing is left.</param>
        public void Fade(float strength)
        {
            if (strength <= 0)
                Count = 0;
            uint alpha = (uint)(Math.Clamp(strength, 0, 1) * 255) << 24;
            foreach (ref SpriteVertex corner in Vertices.AsSpan(0, Count))
                corner = new SpriteVertex(corner.Position, corner.Coordinate, (corner.Color & 0xFFFFFF) | alpha);
        }
    }
}
