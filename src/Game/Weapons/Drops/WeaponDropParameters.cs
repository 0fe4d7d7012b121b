namespace Quorvane.Zandrove.Weapons;

/// <summary>How weapons fly, fall and sound when somebody lets go of them: <c>assets/data/drops.json</c>.</summary>
[DataIn(WeaponDropParameters.Path)]
public sealed record WeaponDropParameters
{
    public const string Path = "data/drops.json";

    /// <summary>Of a throw, in metres per second.</summary>
    [Above(0)]
    public required float Speed { get; init; }

    /// <summary>Of a throw, in radians per second.</summary>
    [AtLeast(0)]
    public float Spin { get; init; }

    [AtLeast(0)]
    public required float Friction { get; init; }

    [AtLeast(0)]
    public float Bounce { get; init; }

    /// <summary>The share of its spin that a weapon loses each second.</summary>
    [AtLeast(0)]
    public float AngularDrag { get; init; }

    /// <summary>Has the parameters <c>Surface</c> and <c>Intensity</c>, the latter from 0 to 1.</summary>
    [NotEmpty]
    public required string CollisionEvent { get; init; }

    [NotEmpty]
    public required string TakeEvent { get; init; }
}
