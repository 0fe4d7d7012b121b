using System.Numerics;

namespace Quorvane.Engine;

/// <summary>Marks on walls and floors, such as bullet holes. When there are too many, the oldest go.</summary>
public sealed class Decals
{
    /// <summary>Metres towards the eye. What bullets hit lies some centimetres behind what is seen.</summary>
    const float Lift = 0.14f;

    readonly Decal[] decals = new Decal[256];
    int next;

    /// <summary>Adds a mark. It lies flat on the surface, turned by an angle.</summary>
    /// <param name="sprite">A picture, or a part of one.</param>
    /// <param name="position">A point on the surface.</param>
    /// <param name="normal">Points out of the surface.</param>
    /// <param name="size">Width and height in metres.</param>
    /// <param name="degrees">Turn about the normal.</param>
    public void Add(PictureSprite sprite, Vector3 position, Vector3 normal, float size, float degrees, Color color)
    {
        Quaternion flat = Rotations.Look(-normal, MathF.Abs(normal.Y) > 0.9f ? Vector3.UnitZ : Vector3.UnitY);
        flat *= Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(degrees));
        decals[next] = new Decal(
            sprite.Texture,
            SpritePart.Of(sprite.Texture, sprite.Part),
            position,
            Vector3.Transform(Vector3.UnitX, flat) * size / 2,
            Vector3.Transform(Vector3.UnitY, flat) * size / 2,
            color.Packed());
        next = (next + 1) % decals.Length;
    }

    public void Clear() => Array.Clear(decals);

    internal void Write(SpriteList list)
    {
        foreach (ref readonly Decal decal in decals.AsSpan())
        {
            if (decal.Texture == null)
                continue;
            list.Begin(decal.Texture, SpriteBlend.Stain, Lift);
            list.Quad(decal.Position, decal.HalfRight, decal.HalfUp, decal.Part, decal.Color);
        }
    }

    readonly record struct Decal(Texture? Texture, SpritePart Part, Vector3 Position, Vector3 HalfRight, Vector3 HalfUp, uint Color);
}
