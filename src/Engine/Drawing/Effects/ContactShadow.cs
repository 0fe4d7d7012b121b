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
        if (strength <= 0)
            return;
        list.Begin(spot, SpriteBlend.Cover, Lift);
        Vector3 right = Vector3.Normalize(Vector3.Cross(normal, Transform.Forward)) * (Size / 2);
        Vector3 forward = Vector3.Normalize(Vector3.Cross(right, normal)) * (Size / 2);
        list.Quad(ground, right, forward, SpritePart.Whole, new Color(26, 18, 20, (byte)(140 * strength)).Packed());
    }
}
