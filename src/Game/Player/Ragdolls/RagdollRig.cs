using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>The limbs of a fallen body. Made with the characters' models; the same for all of them.</summary>
[DataIn(RagdollRig.Path)]
public sealed record RagdollRig
{
    public const string Path = "models/characters/ragdoll.json";

    /// <summary>Kilograms. Arms and lower legs weigh less, all else weighs more.</summary>
    const float LightLimb = 5;

    /// <summary>The clip from whose pose the joints count their angles.</summary>
    [NotEmpty]
    public required string Pose { get; init; }

    /// <summary>Each after the limb that it hangs on.</summary>
    [NotEmpty]
    public required RagdollLimb[] Bodies { get; init; }

    /// <summary>Gives a model its limbs. Their angles count from its pose now, and they keep still until they are let go.</summary>
    public Dictionary<BoneId, RigidBody> AddTo(BipedMap biped, RagdollParameters tuning)
    {
        ArgumentNullException.ThrowIfNull(biped);
        ArgumentNullException.ThrowIfNull(tuning);
        var bodies = new Dictionary<BoneId, RigidBody>();
        foreach (RagdollLimb limb in Bodies)
        {
            SceneObject bone = biped.RequireBone(limb.Bone).Owner;
            bone.Layer = Layers.FallenBody;
            bone.Add(limb.CreateCollider());

            // The levels' floors are thick enough for limbs. Looking for what lies between two steps would cost five times as much.
            bodies.Add(limb.Bone, bone.Add(new RigidBody { Mass = limb.Mass, Friction = limb.Mass < LightLimb ? tuning.LimbFriction : tuning.Friction, IsContinuous = false, IsKinematic = true }));
            if (limb is { Parent: { } parent, Joint: { } joint })
            {
                bone.Add(new Joint
                {
                    ConnectedBody = bodies[parent],
                    Swing = joint.Swing,
                    SideSwing = joint.SideSwing,
                    LeastTwist = joint.LeastTwist,
                    GreatestTwist = joint.GreatestTwist,
                    Friction = tuning.JointFriction,
                });
            }
        }

        return bodies;
    }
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
