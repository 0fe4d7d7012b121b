using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Effects;

/// <summary>Streaks as an eye sees them: a hot head with a tail that gets thinner. All of them are one draw call.</summary>
sealed class StreakMesh(SceneObject owner, string picture)
{
    /// <summary>Of a streak. Pictures bend in quads that get thinner, and the more so the fewer there are.</summary>
    const int Parts = 6;

    readonly QuadMesh quads = owner.Add(new QuadMesh { Texture = Assets.Load<Texture>(picture) });

    /// <summary>Makes room for so many, none of which is seen.</summary>
    public void SetCount(int count) => quads.SetCount(count * Parts);

    public void Hide(int streak) => quads.Coordinates.AsSpan(streak * Parts * QuadMesh.Corners, Parts * QuadMesh.Corners).Clear();

    /// <summary>Lies all as deep as its head, or its picture would be drawn out towards the eye.</summary>
    /// <param name="streak">Its number.</param>
    /// <param name="tail">As the eye sees it: to the right, up and forward. So is the head.</param>
    /// <param name="tailWidth">A part of the picture's height, as is the head's.</param>
    public void Show(int streak, Camera eyes, Vector3 tail, float tailWidth, Vector3 head, float headWidth)
    {
        tail *= head.Z / tail.Z;
        float height = SeenWay.HeightOfPicture(eyes) * head.Z, least = height * headWidth;
        Vector3 along = head - tail;
        float length = along.Length();
        along = length < 1e-5f ? Vector3.UnitY : along / length;
        if (length < least)
            tail = head - (along * least);   // it flies straight away from the eye, and is a spark
        Vector3 aside = new Vector3(-along.Y, along.X, 0) * (height / 2);
        for (int i = 0; i < Parts; i++)
        {
            float from = (float)i / Parts, to = (i + 1f) / Parts;
            quads.SetStrip((streak * Parts) + i, eyes.Transform, Vector3.Lerp(tail, head, from), aside * float.Lerp(tailWidth, headWidth, from),
                Vector3.Lerp(tail, head, to), aside * float.Lerp(tailWidth, headWidth, to), new Vector2(from, 0), new Vector2(to, 1));
        }
    }
}
