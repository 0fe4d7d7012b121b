using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Effects;

/// <summary>A shake or jolt of the view, as curves over seconds. Degrees: down, to the right, tilted to the left; metres: up and forward.</summary>
[DataIn(CameraMove.Path, ByName = true)]
public sealed record CameraMove
{
    public const string Path = "data/cameras/moves.json";

    [Above(0)]
    public required float Seconds { get; init; }

    public Curve? Pitch { get; init; }

    public Curve? Yaw { get; init; }

    public Curve? Roll { get; init; }

    public Curve? Up { get; init; }

    public Curve? Forward { get; init; }

    public Vector3 Angles(float age) => new(At(Pitch, age), At(Yaw, age), At(Roll, age));

    public Vector3 Offset(float age) => new(0, At(Up, age), At(Forward, age));

    static float At(Curve? curve, float age) => curve?.Evaluate(age) ?? 0;
}
