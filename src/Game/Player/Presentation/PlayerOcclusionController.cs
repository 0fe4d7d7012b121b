using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Effects;

namespace Quorvane.Zandrove.Player;

/// <summary>Whether anything of an object can be seen from the main camera.</summary>
public enum OcclusionState
{
    None = 0,
    Invisible = 1,
    Visible = 2,
}

/// <summary>Tells the other controllers whether anybody could see the player: what is hidden need not be animated.</summary>
public sealed class PlayerOcclusionController : ObjectOccludee
{
    readonly Vector3[] points = new Vector3[Heights.Length];
    CharacterMover body = null!;
    float standingHeight;

    /// <summary>How far to the side of the body's middle each test point lies, from the head down to the feet. In metres, like the next two.</summary>
    static ReadOnlySpan<float> Sides => [0, -0.28f, 0.28f, -0.2f, 0.2f, 0];

    /// <summary>Of a standing player.</summary>
    static ReadOnlySpan<float> Heights => [1.7f, 1.4f, 1.4f, 0.55f, 0.55f, 0.1f];

    /// <summary>How far behind the body's middle, for a camera above the feet.</summary>
    static ReadOnlySpan<float> Depths => [0.4f, 0.2f, 0.2f, -0.2f, -0.2f, -0.4f];

    public PlayerController Player { get; private set; } = null!;

    /// <summary>False while the object lies in its pool.</summary>
    public bool IsInitialized => State != OcclusionState.None;

    public override void InitOccludee()
    {
        base.InitOccludee();
        body = this.GetRequiredComponent<CharacterMover>();
        Player = this.GetRequiredComponent<PlayerController>();
        standingHeight = this.GetRequiredComponent<MovementController>().Settings.Collider.StandingHeight;
    }

    public override Bounds GetBounds() =>
        Bounds.FromCentre(Transform.Position + body.Center, new Vector3(2 * body.Radius, body.Height, 2 * body.Radius));

    /// <summary>Who crouches behind a low wall is hidden by it.</summary>
    public override ReadOnlySpan<Vector3> GetTestPoints(Vector3 cameraPosition)
    {
        Vector3 feet = Transform.Position;
        Vector3 way = cameraPosition - feet;
        Vector3 level = way with { Y = 0 };
        Vector3 forward = level.Length() < 0.01f ? Transform.Forward : Vector3.Normalize(level);   // the camera may be right above
        var side = new Vector3(-forward.Z, 0, forward.X);
        float tilt = way.Y > 0 ? -1 : 1;
        float height = body.Height / standingHeight;
        for (int i = 0; i < points.Length; i++)
            points[i] = feet + (side * Sides[i]) + (Vector3.UnitY * (Heights[i] * height)) + (forward * (tilt * Depths[i]));
        return points;
    }
}
