using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Effects;

/// <summary>Rows of the picture of streaks, from its upper edge down.</summary>
public enum StreakColor
{
    /// <summary>Of one's own bullets, and of friends'.</summary>
    Fire,

    Attackers,
    Defenders,
}

/// <summary>Streaks as an eye sees them: a body that is as wide wherever it is, and a head that shines. All of them are one draw call.</summary>
sealed class StreakMesh
{
    const int QuadsPerStreak = 2;
    const int Colors = 3;

    /// <summary>Of the picture's width. The rest shows the head.</summary>
    const float BodyShare = 0.8f;

    /// <summary>Of the head, against the body beside it.</summary>
    const float HeadSize = 1.5f;

    /// <summary>Metres before the eye. What is nearer is cut off.</summary>
    const float Nearest = 0.3f;

    readonly QuadMesh quads;

    public StreakMesh(SceneObject owner, string picture, int count)
    {
        quads = owner.Add(new QuadMesh { Texture = Assets.Load<Texture>(picture) });
        SetCount(count);
    }

    /// <summary>Makes room for so many, none of which is seen.</summary>
    public void SetCount(int count) => quads.SetCount(count * QuadsPerStreak);

    public void Hide(int streak) => quads.Coordinates.AsSpan(streak * QuadsPerStreak * QuadMesh.Corners, QuadsPerStreak * QuadMesh.Corners).Clear();

    /// <param name="streak">Its number.</param>
    /// <param name="tail">In the world, as is the head.</param>
    /// <param name="tailWidth">A part of the picture's height, as is the head's.</param>
    public void Show(int streak, StreakColor color, Camera eyes, Vector3 tail, float tailWidth, Vector3 head, float headWidth)
    {
        Hide(streak);
        Vector3 eye = eyes.Transform.Position, forward = eyes.Transform.Forward;
        float tailDepth = Vector3.Dot(tail - eye, forward), headDepth = Vector3.Dot(head - eye, forward);
        if (Math.Max(tailDepth, headDepth) <= Nearest)
            return;
        bool hasHead = headDepth >= Nearest;
        if (tailDepth < Nearest)
            (tail, tailDepth) = (Vector3.Lerp(tail, head, (Nearest - tailDepth) / (headDepth - tailDepth)), Nearest);
        else if (!hasHead)
            (head, headDepth) = (Vector3.Lerp(head, tail, (Nearest - headDepth) / (tailDepth - headDepth)), Nearest);

        Vector3 aside = Vector3.Cross(head - tail, eye - tail);
        float length = aside.Length();
        if (length < 1e-5f)
            return;   // it flies straight away from the eye
        float height = 2 * MathF.Tan(float.DegreesToRadians(eyes.FieldOfView / 2));
        aside *= height / length / 2;
        int first = streak * QuadsPerStreak * QuadMesh.Corners;
        float top = 1 - ((float)color / Colors), bottom = top - (1f / Colors);
        Set(first, tail, aside * (tailDepth * tailWidth), head, aside * (headDepth * headWidth), (0, BodyShare), (bottom, top));
        if (!hasHead)
            return;
        aside *= headDepth * headWidth * HeadSize;
        Vector3 along = Vector3.Cross(Vector3.Normalize(eye - head), aside);
        Set(first + QuadMesh.Corners, head - along, aside, head + along, aside, (BodyShare, 1), (bottom, top));
    }

    void Set(int first, Vector3 from, Vector3 fromAside, Vector3 to, Vector3 toAside, (float Left, float Right) columns, (float Bottom, float Top) rows)
    {
        Span<Vector3> corners = quads.Vertices.AsSpan(first, QuadMesh.Corners);
        (corners[0], corners[1], corners[2], corners[3]) = (from - fromAside, to + toAside, to - toAside, from + fromAside);
        Span<Vector2> picture = quads.Coordinates.AsSpan(first, QuadMesh.Corners);
        (picture[0], picture[1]) = (new Vector2(columns.Left, rows.Bottom), new Vector2(columns.Right, rows.Top));
        (picture[2], picture[3]) = (new Vector2(columns.Right, rows.Bottom), new Vector2(columns.Left, rows.Top));
    }
}
