using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Effects;

/// <summary>Trails of others' bullets as an eye sees them: lines as deep as the world, so that walls hide them. All of them are one draw call.</summary>
sealed class TrailMesh(SceneObject owner, string picture)
{
    /// <summary>Of a trail. Pictures are drawn out towards the eye: in one part, all of the trail would look as it does at its near end.</summary>
    internal const int Parts = 4;

    /// <summary>Of its width, so that one sees from where it flies.</summary>
    const float AtTail = 0.36f;

    /// <summary>In the picture, the bullet's point begins here. It is seen only while it flies.</summary>
    const float Point = 0.94f;

    readonly QuadMesh quads = owner.Add(new QuadMesh { Texture = Assets.Load<Texture>(picture) });

    /// <summary>Makes room for so many, none of which is seen.</summary>
    public void SetCount(int count) => quads.SetCount(count * Parts);

    public void Hide(int trail) => quads.Coordinates.AsSpan(trail * Parts * QuadMesh.Corners, Parts * QuadMesh.Corners).Clear();

    /// <param name="trail">Its number.</param>
    /// <param name="tail">How much of the way lies behind it, from 0 to 1.</param>
    /// <param name="flown">Where it ends.</param>
    /// <param name="width">A part of the picture's height.</param>
    /// <param name="left">How much of it has not yet faded, from 0 to 1.</param>
    public void Show(int trail, TrailColor color, Camera eyes, in SeenWay way, float tail, float flown, TracerView view, float width, float left)
    {
        flown = Math.Min(1, Math.Max(flown, tail + (width / way.Length)));   // straight towards the eye or away from it, it is a spark
        float first = Math.Max(0, view.AtMuzzle + left - 1), last = (flown < 1 ? 1 : Point) * left;
        float bottom = color == TrailColor.Attackers ? 0.5f : 0, top = bottom + 0.5f;
        Vector3 aside = way.Aside * (SeenWay.HeightOfPicture(eyes) * width / 2), from = way.At(tail), fromAside = AsideAt(0, from);
        for (int i = 0; i < Parts; i++)
        {
            float done = (i + 1f) / Parts;
            Vector3 to = way.At(float.Lerp(tail, flown, done)), toAside = AsideAt(done, to);
            Vector2 least = new(float.Lerp(first, last, (float)i / Parts), bottom), greatest = new(float.Lerp(first, last, done), top);
            quads.SetStrip((trail * Parts) + i, eyes.Transform, from, fromAside, to, toAside, least, greatest);
            (from, fromAside) = (to, toAside);
        }

        Vector3 AsideAt(float done, Vector3 place) => aside * (place.Z * view.WidthByDistance.Evaluate(place.Z) * float.Lerp(AtTail, 1, done));
    }
}

/// <summary>Rows of the picture of trails, from its upper edge down.</summary>
public enum TrailColor
{
    Attackers,
    Defenders,
}
