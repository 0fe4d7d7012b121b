using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Quorvane.Engine;

/// <summary>
/// An upright capsule that walks: it slides along walls, climbs steps and ramps, stays on the ground when that falls away
/// gently, and never passes through anything. The path doesn't depend on the frame rate. Others meet it as a collider.
/// Only the middle's height counts of <see cref="Collider.Center"/>, and the object's scale doesn't count.
/// </summary>
public sealed partial class CharacterMover : Collider
{
    /// <summary>The gap that stays between the capsule and what it touches, in metres.</summary>
    public const float Skin = 0.015f;

    /// <summary>A little more than a running player does in a 144th of a second.</summary>
    const float ShortWay = 0.0425f;

    float radius = 0.3f;
    float height = 1.8f;

    // The capsule as it is now, relative to the object. It follows the wanted height as far as there is room.
    float bottom;
    float top;

    public CharacterMover() => Center = new Vector3(0, 0.9f, 0);

    public float Radius
    {
        get => radius;
        set => Change(ref radius, value);
    }

    /// <summary>
    /// With both round ends. A larger height comes into effect in the next moves, as far as there is room: nobody stands up
    /// through a ceiling.
    /// </summary>
    public float Height
    {
        get => height;
        set => Change(ref height, value);
    }

    /// <summary>How high a step it climbs, in metres.</summary>
    public float StepLimit { get; set; } = 0.35f;

    /// <summary>How steep a ramp it climbs, in degrees.</summary>
    public float SlopeLimit { get; set; } = 45;

    /// <summary>Whether it stood on the ground at the end of the last move. Ground that is too steep doesn't count.</summary>
    [NotCloned]
    public bool IsGrounded { get; private set; }

    /// <summary>Of the ground under the last move that ended on ground.</summary>
    [NotCloned]
    public Vector3 GroundNormal { get; private set; } = Vector3.UnitY;

    /// <summary>How fast the last move really went, in metres per second of game time.</summary>
    [NotCloned]
    public Vector3 Velocity { get; private set; }

    public override void OnEnabled()
    {
        bottom = Center.Y - (Height / 2);
        top = Center.Y + (Height / 2);
        IsGrounded = false;
        Velocity = default;
        base.OnEnabled();
    }

    /// <summary>
    /// Goes as far along a displacement as there is room, and slides along what is in the way. On the ground, a part that
    /// points down keeps the mover there; a part that points up lifts it off. Switched off, it doesn't move.
    /// </summary>
    public void Move(Vector3 displacement)
    {
        if (!float.IsFinite(displacement.LengthSquared()))
            throw new ArgumentException($"{this} can't move by {displacement}.", nameof(displacement));
        if (!IsRunning)
            return;

        Prepare();
        Vector3 start = Transform.Position;
        Vector3 position = start;
        FitHeight(ref position);
        position = MoveAlong(position, displacement);

        // In a narrow wedge, pushing out of one wall ends inside the other: then better stay.
        if (!PushOut(ref position) && DeepestOverlap(start, out _) <= 0)
            position = start;

        Transform.Position = position;
        float seconds = World.Clock.FrameTime;
        Velocity = seconds > 0 ? (position - start) / seconds : default;
    }

    /// <summary>Whether it could have another height and middle where it stands, such as those of somebody who stands up.</summary>
    public bool HasRoomFor(float newHeight, Vector3 newCenter)
    {
        float missing = newCenter.Y + (newHeight / 2) - top;
        if (missing <= 0 || !IsRunning)
            return true;
        Prepare();
        return Room(Transform.Position, Vector3.UnitY, missing) >= missing;
    }

    internal override void Build(Vector3 scale) => Parts.Add(
        new ColliderPart(this, new CapsuleShape(Radius, Math.Max(top - bottom - (2 * Radius), 0)))
        {
            Layer = Owner.Layer,
            Surface = Surface,
            IsTrigger = IsTrigger,
            Offset = new Vector3(0, (bottom + top) / 2, 0),
        });

    /// <summary>
    /// Takes the whole way in one piece if no wall stands in it. Along walls and over steps it takes short ones, so that a
    /// long frame turns a corner where several short frames do.
    /// </summary>
    Vector3 MoveAlong(Vector3 start, Vector3 displacement)
    {
        int pieces = Math.Min((int)(new Vector2(displacement.X, displacement.Z).Length() / ShortWay) + 1, 8);
        if (pieces > 1 && TryMoveFreely(start, displacement, out Vector3 position))
            return position;

        position = start;
        for (int i = 0; i < pieces; i++)
            position = IsGrounded && displacement.Y <= 0 ? Walk(position, displacement / pieces) : Fly(position, displacement / pieces);
        return position;
    }

    /// <summary>Brings the capsule nearer to the wanted height.</summary>
    void FitHeight(ref Vector3 position)
    {
        float wantedBottom = Center.Y - (Height / 2);
        float wantedTop = Center.Y + (Height / 2);
        if (bottom == wantedBottom && top == wantedTop)
            return;

        // Less height always fits.
        bottom = Math.Max(bottom, wantedBottom);
        top = Math.Min(top, wantedTop);
        if (top - bottom < 2 * Radius)
            (bottom, top) = (wantedBottom, wantedTop);

        if (top < wantedTop)
            top += Room(position, Vector3.UnitY, wantedTop - top);
        if (bottom > wantedBottom)
        {
            bottom -= Room(position, -Vector3.UnitY, bottom - wantedBottom);

            // With the ground right below, the legs grow by lifting the body.
            float lift = bottom > wantedBottom ? Room(position, Vector3.UnitY, bottom - wantedBottom) : 0;
            position.Y += lift;
            bottom -= lift;
            top -= lift;
        }

        IsOutdated = true;
    }

    float Room(Vector3 position, Vector3 direction, float length)
    {
        Cast(position, direction, length, out Obstacle obstacle);
        return obstacle.Free;
    }
}
