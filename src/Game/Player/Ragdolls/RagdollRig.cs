namespace Quorvane.Zandrove.Player;

/// <summary>The limbs of a fallen body. Made with the characters' models; the same for all of them.</summary>
[DataIn(RagdollRig.Path)]
public sealed record RagdollRig
{
    public const string Path = "models/characters/ragdoll.json";

    /// <summary>The clip from whose pose the joints count their angles.</summary>
    [NotEmpty]
    public required string Pose { get; init; }

    /// <summary>Each after the limb that it hangs on.</summary>
    [NotEmpty]
    public required RagdollLimb[] Bodies { get; init; }
}

public sealed record RagdollLimb : HitboxEntry
{
    /// <summary>Null for the hip.</summary>
    public BoneId? Parent { get; init; }

    /// <summary>Kilograms.</summary>
    [Above(0)]
    public required float Mass { get; init; }

    public RagdollJoint? Joint { get; init; }
}

/// <summary>How far a limb turns from its rest, in degrees. See <see cref="Engine.Joint"/>.</summary>
public sealed record RagdollJoint
{
    public required float Swing { get; init; }

    public required float SideSwing { get; init; }

    public required float LeastTwist { get; init; }

    public required float GreatestTwist { get; init; }
}
