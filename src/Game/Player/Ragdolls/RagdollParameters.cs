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
