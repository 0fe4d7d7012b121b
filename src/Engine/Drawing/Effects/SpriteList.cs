using System.Numerics;
using System.Runtime.InteropServices;

namespace Quorvane.Engine;

/// <summary>How a sprite meets the picture behind it.</summary>
enum SpriteBlend
{
    /// <summary>Covers it by its transparency.</summary>
    Cover,

    /// <summary>Adds its light, as fire does.</summary>
    Glow,

    /// <summary>Multiplies it by twice its own colour: half grey changes nothing. Marks keep the wall's colour and light.</summary>
    Stain,

    /// <summary>Hides it, and whatever comes later behind it.</summary>
    Solid,
}

/// <summary>Flat pictures in the world, gathered anew for each camera and frame so that few draw calls show them all.</summary>
sealed class SpriteList
{
    readonly List<SpriteRun> runs = [];
    readonly List<Layer> layers = [];
    SpriteVertex[] unsorted = new SpriteVertex[6 * 2048];
    int firstRunOfLayers;
    readonly Texture plain = new(new Picture(1, 1, [255, 255, 255, 255]));

    /// <summary>Has room for the smoke of a fight, so that it need not grow in the middle of one.</summary>
    public SpriteVertex[] Vertices { get; private set; } = new SpriteVertex[6 * 2048];

    public int Count { get; private set; }

    public ReadOnlySpan<SpriteRun> Runs => CollectionsMarshal.AsSpan(runs);

    public void Clear()
    {
        runs.Clear();
        Count = 0;
    }

    /// <summary>All quads from here on show this texture.</summary>
    /// <param name="texture">What they show.</param>
    /// <param name="lift">For marks on walls: how many metres nearer they are drawn.</param>
    public void Begin(Texture texture, SpriteBlend blend, float lift = 0)
    {
        if (runs.Count > 0 && runs[^1] is var last && last.Texture == texture && last.Blend == blend && last.Lift == lift)
            return;
        EndRun();
        runs.Add(new SpriteRun(texture, blend, lift, Count, 0, texture == plain));
    }

    /// <summary>Triangles of one colour each follow.</summary>
    public void BeginFacets(bool areOpaque) => Begin(plain, areOpaque ? SpriteBlend.Solid : SpriteBlend.Cover);

    public void End() => EndRun();

    /// <summary>Until <see cref="EndLayers"/>, everything lets light through and lies in layers.</summary>
    public void BeginLayers()
    {
        EndRun();
        firstRunOfLayers = runs.Count;
    }

    /// <summary>What follows, after a call of <see cref="Begin"/>, is so far from the eye.</summary>
    public void BeginLayer(float distance)
    {
        SpriteRun run = runs[^1];
        layers.Add(new Layer(distance, run.Texture, run.Blend, Count));
    }

    /// <summary>Brings the layers into their order, farthest first: only so does each shine through those before it.</summary>
    public void EndLayers()
    {
        runs.RemoveRange(firstRunOfLayers, runs.Count - firstRunOfLayers);
        if (layers.Count == 0)
            return;
        int first = layers[0].First;
        int count = Count - first;
        if (unsorted.Length < count)
            unsorted = new SpriteVertex[Vertices.Length];
        Vertices.AsSpan(first, count).CopyTo(unsorted);

        Span<Layer> all = CollectionsMarshal.AsSpan(layers);
        for (int i = 0; i < all.Length; i++)
            all[i] = all[i] with { Count = (i + 1 < all.Length ? all[i + 1].First : Count) - all[i].First };
        StableSort.Sort(all, static (a, b) => b.Distance.CompareTo(a.Distance));
        Count = first;
        foreach (ref readonly Layer layer in all)
        {
            if (layer.Count == 0)
                continue;
            Begin(layer.Texture, layer.Blend);
            unsorted.AsSpan(layer.First - first, layer.Count).CopyTo(Vertices.AsSpan(Count));
            Count += layer.Count;
        }

        layers.Clear();
    }

    /// <summary>A rectangle around a centre; the half vectors point to its right and upper edge.</summary>
    public void Quad(Vector3 centre, Vector3 halfRight, Vector3 halfUp, in SpritePart part, uint color)
    {
        MakeRoom(6);
        var lowerLeft = new SpriteVertex(centre - halfRight - halfUp, new Vector2(part.Left, part.Bottom), color);
        var upperRight = new SpriteVertex(centre + halfRight + halfUp, new Vector2(part.Right, part.Top), color);
        Span<SpriteVertex> quad = Vertices.AsSpan(Count, 6);
        quad[0] = lowerLeft;
        quad[1] = new SpriteVertex(centre - halfRight + halfUp, new Vector2(part.Left, part.Top), color);
        quad[2] = upperRight;
        quad[3] = lowerLeft;
        quad[4] = upperRight;
        quad[5] = new SpriteVertex(centre + halfRight - halfUp, new Vector2(part.Right, part.Bottom), color);
        Count += 6;
    }

    public void Add(ReadOnlySpan<SpriteVertex> triangles)
    {
        MakeRoom(triangles.Length);
        triangles.CopyTo(Vertices.AsSpan(Count));
        Count += triangles.Length;
    }

    public void Triangle(Vector3 a, Vector3 b, Vector3 c, uint color)
    {
        MakeRoom(3);
        Vertices[Count] = new SpriteVertex(a, default, color);
        Vertices[Count + 1] = new SpriteVertex(b, default, color);
        Vertices[Count + 2] = new SpriteVertex(c, default, color);
        Count += 3;
    }

    void MakeRoom(int vertices)
    {
        if (Count + vertices <= Vertices.Length)
            return;
        SpriteVertex[] larger = new SpriteVertex[Math.Max(Vertices.Length * 2, Count + vertices)];
        Vertices.AsSpan(0, Count).CopyTo(larger);
        Vertices = larger;
    }

    void EndRun()
    {
        if (runs.Count > 0)
            runs[^1] = runs[^1] with { Count = Count - runs[^1].First };
    }

    /// <summary>One particle's vertices.</summary>
    readonly record struct Layer(float Distance, Texture Texture, SpriteBlend Blend, int First, int Count = 0);
}

/// <param name="AreFacets">Triangles of one colour each; the texture is white.</param>
readonly record struct SpriteRun(Texture Texture, SpriteBlend Blend, float Lift, int First, int Count, bool AreFacets);

[StructLayout(LayoutKind.Sequential)]
readonly struct SpriteVertex(Vector3 position, Vector2 coordinate, uint color)
{
    public const int Size = 24;

    public readonly Vector3 Position = position;
    public readonly Vector2 Coordinate = coordinate;
    public readonly uint Color = color;
}

/// <summary>A part of a texture in shares of its width and height, from its upper edge down.</summary>
readonly record struct SpritePart(float Left, float Top, float Right, float Bottom)
{
    public static SpritePart Whole => new(0, 0, 1, 1);

    /// <summary>From pixels that are measured from the texture's lower left corner, as everywhere on canvases.</summary>
    public static SpritePart Of(Texture texture, Area pixels) => new(
        pixels.X / texture.Width, 1 - (pixels.Top / texture.Height), pixels.Right / texture.Width, 1 - (pixels.Y / texture.Height));
}

/// <summary>Where a camera is and looks, for sprites that turn towards it.</summary>
readonly record struct SpriteViewer(Vector3 Eye, Vector3 Right, Vector3 Up, int LayerMask);
