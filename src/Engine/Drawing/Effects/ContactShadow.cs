using System.Collections.Immutable;
using System.Numerics;

namespace Quorvane.Engine;

/// <summary>A soft dark spot on the ground under something that stands there. It fades when the object leaves the ground.</summary>
public sealed class ContactShadow : Component
{
    const float Reach = 1.2f;
    const float Lift = 0.14f;

    Vector3 ground;
    Vector3 normal = Vector3.UnitY;
    float strength = 1;

    /// <summary>Metres across.</summary>
    public float Size { get; set; } = 0.95f;

    /// <summary>Feet, or the trunk of somebody who lies there: below each it is darkest, so that one sees where it touches the ground.</summary>
    public ImmutableArray<GroundContact> Contacts { get; set; } = [];

    /// <summary>Layers of what counts as ground.</summary>
    public int GroundLayers { get; set; } = 1;

    public override void OnEnabled()
    {
        ground = Transform.Position;
        World.Drawing.ContactShadows.Add(this);
    }

    public override void OnDisabled() => World.Drawing.ContactShadows.Remove(this);

    public override void LateUpdate(float seconds)
    {
        Vector3 feet = Transform.Position;
        if (World.Physics.CastRay(feet + new Vector3(0, 0.3f, 0), -Vector3.UnitY, Reach + 0.3f, out RayHit hit, GroundLayers))
        {
            ground = hit.Point;
            normal = hit.Normal;
            strength = 1 - Math.Clamp((feet.Y - hit.Point.Y) / Reach, 0, 1);
        }
        else
        {
            ground = feet;
            normal = Vector3.UnitY;
            strength = 1;
        }
    }

    internal void Write(SpriteList list, Texture spot)
    {
        if (strength <= 0 || Size <= 0)
            return;
        list.Begin(spot, SpriteBlend.Cover, Lift);
        Spot(list, ground, Transform.Forward, Size, Size, 140 * strength);
        foreach (GroundContact contact in Contacts)
        {
            Transform part = contact.Part;
            Vector3 middle = part.Position + (part.Up * contact.Ahead);
            float height = Vector3.Dot(middle - ground, normal);
            float nearness = 1 - Math.Clamp((MathF.Abs(height) - contact.Thickness) / GroundContact.Reach, 0, 1);
            if (nearness > 0)
                Spot(list, middle - (normal * height), part.Up, contact.Width, contact.Length, 170 * nearness);
        }
    }

    void Spot(SpriteList list, Vector3 middle, Vector3 way, float width, float length, float alpha)
    {
        Vector3 right = Vector3.Cross(normal, way);
        if (right.LengthSquared() < 1e-4f)
            right = Vector3.Cross(normal, MathF.Abs(normal.X) < 0.7f ? Vector3.UnitX : Vector3.UnitZ);   // upright parts have no direction on the ground
        right = Vector3.Normalize(right);
        list.Quad(middle, right * (width / 2), Vector3.Cross(right, normal) * (length / 2), SpritePart.Whole, new Color(26, 18, 20, (byte)alpha).Packed());
    }
}

/// <summary>A part of a body that may touch the ground. In metres.</summary>
/// <param name="Part">Runs along its own upward axis, as bones do.</param>
/// <param name="Ahead">From its place to its middle.</param>
/// <param name="Thickness">Of what lies between its middle and the ground when it touches it.</param>
public readonly record struct GroundContact(Transform Part, float Ahead, float Thickness, float Width, float Length)
{
    /// <summary>So far above the ground it no longer darkens it, nor so far below, where it hangs over an edge.</summary>
    internal const float Reach = 0.3f;
}
