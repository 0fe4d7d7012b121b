using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Effects;

/// <summary>Rows of the picture of streaks, from its upper edge down. Below them is the air that a bullet leaves behind.</summary>
public enum StreakColor
{
    /// <summary>Of one's own bullets, and of friends'.</summary>
    Fire,

    Attackers,
    Defenders,
}

/// <summary>Streaks as an eye sees them: a hot head with a tail that gets thinner, and the air behind it. All of them are one draw call.</summary>
sealed class StreakMesh
{
    const int QuadsPerStreak = 2;
    const int Rows = 4;

    /// <summary>Of the picture's height: from afar, one would not see from where the air comes.</summary>
    const float LeastAir = 0.003f;

    /// <summary>The part of the air's picture beyond what the bullet's end shows at first. All of it passes as the air thins away.</summary>
    const float FadesBefore = 0.2f;

    readonly QuadMesh quads;

    public StreakMesh(SceneObject owner, string picture, int count)
    {
        quads = owner.Add(new QuadMesh { Texture = Assets.Load<Texture>(picture) });
        SetCount(count);
    }

    /// <summary>Makes room for so many, none of which is seen.</summary>
    public void SetCount(int count) => quads.SetCount(count * QuadsPerStreak);

    public void Hide(int streak) => quads.Coordinates.AsSpan(streak * QuadsPerStreak * QuadMesh.Corners, QuadsPerStreak * QuadMesh.Corners).Clear();

    /// <summary>Lies all as deep as its head, or its picture would be drawn out towards the eye.</summary>
    /// <param name="streak">Its number.</param>
    /// <param name="tail">As the eye sees it: to the right, up and forward. So is the head.</param>
    /// <param name="tailWidth">A part of the picture's height, as is the head's.</param>
    public void Show(int streak, StreakColor color, Camera eyes, Vector3 tail, float tailWidth, Vector3 head, float headWidth)
    {
        tail *= head.Z / tail.Z;
        float height = SeenWay.HeightOfPicture(eyes) * head.Z, least = height * headWidth;
        Vector3 along = head - tail;
        float length = along.Length();
        along = length < 1e-5f ? Vector3.UnitY : along / length;
        if (length < least)
            tail = head - (along * least);   // it flies straight towards the eye or away from it, and is a spark
        Vector3 aside = new Vector3(-along.Y, along.X, 0) * (height / 2);
        Set((streak * QuadsPerStreak) + 1, eyes, tail, aside * tailWidth, head, aside * headWidth, (0, 1), (int)color);
    }

    /// <param name="from">As the eye sees it: to the right, up and forward. So is the other end.</param>
    /// <param name="width">In metres: right beside the eye it is broad.</param>
    /// <param name="left">How much of it has not yet thinned away, from 0 to 1.</param>
    public void ShowAir(int streak, Camera eyes, Vector3 from, Vector3 to, float width, float left)
    {
        Vector3 aside = Vector3.Cross(to - from, from);
        float length = aside.Length();
        if (length < 1e-5f)
            return;
        aside /= length * 2;
        float least = SeenWay.HeightOfPicture(eyes) * LeastAir;
        Set(streak * QuadsPerStreak, eyes, from, aside * Math.Max(width, least * from.Z), to, aside * Math.Max(width, least * to.Z), (1 - left, 1 - (left * FadesBefore)), Rows - 1);
    }

    void Set(int quad, Camera eyes, Vector3 from, Vector3 fromAside, Vector3 to, Vector3 toAside, (float Left, float Right) columns, int row)
    {
        Transform eye = eyes.Transform;
        Span<Vector3> corners = quads.Vertices.AsSpan(quad * QuadMesh.Corners, QuadMesh.Corners);
        (corners[0], corners[1], corners[2], corners[3]) = (eye.Point(from - fromAside), eye.Point(to + toAside), eye.Point(to - toAside), eye.Point(from + fromAside));
        float top = 1 - ((float)row / Rows), bottom = top - (1f / Rows);
        Span<Vector2> picture = quads.Coordinates.AsSpan(quad * QuadMesh.Corners, QuadMesh.Corners);
        (picture[0], picture[1]) = (new Vector2(columns.Left, bottom), new Vector2(columns.Right, top));
        (picture[2], picture[3]) = (new Vector2(columns.Right, bottom), new Vector2(columns.Left, top));
    }
}
