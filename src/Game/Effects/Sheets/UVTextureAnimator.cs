using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Effects;

/// <summary>
/// A square of one metre that shows the pictures of a sheet one after the other: row by row from the upper left. Several sheets lie in one
/// atlas. By itself it shows the picture of its start; a <see cref="UVEffectEmitter"/> lets it run.
/// </summary>
public sealed class UVTextureAnimator : Component
{
    static readonly Logger Log = Logger.Create(typeof(UVTextureAnimator));

    double startTime;
    double lastFrameTime = double.NegativeInfinity;
    QuadMesh? ownMesh;
    bool isBatched;

    public required Texture Texture { get; init; }

    /// <summary>How many sheets lie beside each other in the atlas.</summary>
    public int AtlasSize { get; init; } = 1;

    /// <summary>The sheet's left and upper edge in the atlas, from (0, 0) at the lower left to (1, 1).</summary>
    public float AtlasX { get; init; }

    public float AtlasY { get; init; } = 1;

    public required int Rows { get; init; }

    public required int Columns { get; init; }

    /// <summary>Seconds for all pictures.</summary>
    public required float Duration { get; init; }

    public bool IsPlaying { get; private set; }

    int FrameCount => Rows * Columns;

    Vector2 FrameSize => new(1f / (Columns * AtlasSize), 1f / (Rows * AtlasSize));

    public void Play() => Begin(World.Clock.Time);

    /// <summary>Is over at once.</summary>
    public void PlaySkipped() => Begin(double.NegativeInfinity);

    public void Stop()
    {
        IsPlaying = false;
        ownMesh?.Enabled = false;
    }

    /// <summary>From now on an emitter draws it, together with others.</summary>
    public void SetBatched()
    {
        isBatched = true;
        ownMesh?.Enabled = false;
    }

    /// <summary>Writes the places of the current picture when it is another one than before.</summary>
    /// <returns>Whether something was written.</returns>
    public bool WriteFrameUVs(Span<Vector2> uvs)
    {
        double now = World.Clock.Time, interval = Duration / FrameCount;
        if (!IsPlaying || now - lastFrameTime < interval)
            return false;
        double frame = Math.Floor((now - startTime) / interval);
        if (frame >= FrameCount)
        {
            uvs[..QuadMesh.Corners].Clear();
            Stop();
            return true;
        }

        var (row, column) = Math.DivRem((int)frame, Columns);
        Vector2 size = FrameSize;
        Vector2 upperLeft = new(AtlasX + (column * size.X), AtlasY - (row * size.Y));
        uvs[0] = upperLeft - new Vector2(0, size.Y);
        uvs[1] = upperLeft + new Vector2(size.X, 0);
        uvs[2] = upperLeft + new Vector2(size.X, -size.Y);
        uvs[3] = upperLeft;
        lastFrameTime = startTime + (frame * interval);
        return true;
    }

    /// <summary>For an animator that is drawn by itself.</summary>
    public void RefreshOwnMesh()
    {
        if (isBatched)
        {
            Log.Error($"{Owner} is drawn by its emitter and has no mesh of its own.");
            return;
        }

        if (ownMesh == null)
        {
            ownMesh = Owner.Add(new QuadMesh { Texture = Texture });
            ownMesh.SetCount(1);
        }

        ownMesh.Enabled = true;
        CopyWorldVertices(ownMesh.Vertices);
        WriteFrameUVs(ownMesh.Coordinates);
    }

    public void CopyWorldVertices(Span<Vector3> vertices)
    {
        Matrix4x4 toWorld = Transform.Matrix;
        vertices[0] = Vector3.Transform(new(-0.5f, -0.5f, 0), toWorld);
        vertices[1] = Vector3.Transform(new(0.5f, 0.5f, 0), toWorld);
        vertices[2] = Vector3.Transform(new(0.5f, -0.5f, 0), toWorld);
        vertices[3] = Vector3.Transform(new(-0.5f, 0.5f, 0), toWorld);
    }

    void Begin(double time)
    {
        (startTime, lastFrameTime) = (time, double.NegativeInfinity);
        IsPlaying = true;
        if (!isBatched)
            RefreshOwnMesh();
    }
}
