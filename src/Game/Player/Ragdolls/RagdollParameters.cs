using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>How shots push the dead: <c>assets/data/player/ragdoll.json</c>.</summary>
[DataIn(RagdollParameters.Path)]
public sealed record RagdollParameters
{
    public const string Path = "data/player/ragdoll.json";

    /// <summary>A bone without a group takes the whole push.</summary>
    public BoneAffectGroup[] BoneAffectGroups { get; init; } = [];

    /// <summary>The part of the player's speed that the body keeps, over the angle between the shot and the run: 0 the same way, 1 against it.</summary>
    public required Curve InertialVelocityDistribution { get; init; }

    /// <summary>How fast a shot throws a body, in metres a second, over its impulse.</summary>
    public required Curve ThrowSpeed { get; init; }

    /// <summary>A part without an entry keeps only what the player ran with.</summary>
    public required Dictionary<BoneId, FirstSpeed> FirstSpeeds { get; init; }

    /// <summary>So many degrees beside the shot's way a body falls, to the side on which it was hit.</summary>
    [Between(0, 90)]
    public required float FallAside { get; init; }

    /// <summary>How far a body turns about itself while it is thrown by a metre, in radians: at least, and more for each metre from its middle to where it was hit.</summary>
    public required float LeastSpin { get; init; }

    public required float SpinByMetre { get; init; }

    /// <summary>Newtons that draw chest and feet apart along the shot while the body falls, so that it lies there stretched out and not folded on its knees.</summary>
    public required float Stretch { get; init; }

    /// <summary>From the shot on.</summary>
    public required float StretchSeconds { get; init; }

    /// <summary>How quickly the knees give way, in radians a second for each second at a right angle.</summary>
    [AtLeast(0)]
    public required float Buckle { get; init; }

    /// <summary>How quickly the trunk falls over its hips meanwhile, in metres a second for each second and each metre above them.</summary>
    [AtLeast(0)]
    public required float Topple { get; init; }

    /// <summary>How quickly trunk and legs turn into one line on the ground, in radians a second for each second at a right angle.</summary>
    [AtLeast(0)]
    public required float Straighten { get; init; }

    /// <summary>How quickly a body tips over that sits or kneels, in metres a second for each second and each metre above its feet.</summary>
    [AtLeast(0)]
    public required float TipOver { get; init; }

    /// <summary>How quickly feet turn in the same way, which fall outward.</summary>
    [AtLeast(0)]
    public required float RelaxFeet { get; init; }

    /// <summary>The same for arms, which fall to the sides.</summary>
    [AtLeast(0)]
    public required float DropArms { get; init; }

    /// <summary>Of limbs on the ground. See <see cref="RigidBody.Friction"/>.</summary>
    public required float Friction { get; init; }

    /// <summary>Of arms and lower legs. Hands and toes that hold on to the ground prop the dead up, as if they did press-ups.</summary>
    public required float LimbFriction { get; init; }

    /// <summary>How strongly limbs brake each other, in newton metres for each kilogram.</summary>
    [AtLeast(0)]
    public float JointFriction { get; init; } = 0.3f;
}

/// <summary>How a push on one bone is shared with others.</summary>
public sealed record BoneAffectGroup
{
    public required BoneId Bone { get; init; }

    [Above(0)]
    public required float SelfWeight { get; init; }

    public AffectedBone[] AffectedBones { get; init; } = [];
}

public sealed record AffectedBone
{
    public required BoneId Bone { get; init; }

    [Above(0)]
    public required float Weight { get; init; }
}

/// <summary>What a part of the body does at the moment of the shot, as shares of the speed with which the shot throws it.</summary>
public sealed record FirstSpeed
{
    /// <summary>Along the shot.</summary>
    public float Along { get; init; }

    public float Up { get; init; }

    /// <summary>Away from the middle of the body.</summary>
    public float Outward { get; init; }
}
