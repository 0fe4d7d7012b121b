using System.Collections.Immutable;
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Player;

/// <summary>
/// After a change of weapons, the first-person hands take the last one out of the picture before they bring the next. Only the
/// picture is late: the next weapon is in hand at once.
/// </summary>
sealed class WeaponExchange(ArmsExchangeParameters parameters)
{
    static readonly ImmutableArray<BoneId> Bones =
    [
        BoneId.LeftShoulder, BoneId.LeftUpperarm, BoneId.LeftForearm, BoneId.LeftHand, BoneId.LeftThumb0,
        BoneId.RightShoulder, BoneId.RightUpperarm, BoneId.RightForearm, BoneId.RightHand, BoneId.RightThumb0,
    ];

    /// <summary>How the hands held the last weapon. Shoulders move, too: a barrel is farther off than an arm is long.</summary>
    readonly (Vector3 Position, Quaternion Rotation)[] hold = new (Vector3, Quaternion)[Bones.Length];
    WeaponController? weapon;
    WeaponLook last;
    float secondsSeen;

    /// <summary>Null while the weapon in hand is the one that is seen.</summary>
    float? secondsLowered;

    /// <param name="seconds">From now.</param>
    /// <returns>Whether the last weapon is still in the picture then.</returns>
    public bool IsUnderWayIn(float seconds) => secondsLowered + seconds < parameters.Duration;

    /// <summary>Another life begins.</summary>
    public void Forget()
    {
        BeSeenAnew();
        weapon = null;
    }

    /// <summary>Another view begins, in which nobody has seen a weapon yet.</summary>
    public void BeSeenAnew()
    {
        End();
        secondsSeen = 0;
    }

    /// <param name="arms">As the last frame showed them; null while nobody looks through the player's eyes.</param>
    public void Take(WeaponController next, BipedMap? arms)
    {
        float? lowered = secondsLowered;
        if (arms != null && weapon != null && weapon != next && lowered == null && secondsSeen > parameters.Duration)
        {
            for (int i = 0; i < Bones.Length; i++)
            {
                Transform bone = arms.RequireBone(Bones[i]);
                hold[i] = (bone.LocalPosition, bone.LocalRotation);
            }

            last = weapon.LodGroup.FirstPersonLook;
            lowered = 0;
        }

        BeSeenAnew();
        weapon = next;
        secondsLowered = lowered;
        if (lowered != null)
            next.LodGroup.ShowInstead(last);
    }

    /// <returns>The pose of the arms, lowered with the last weapon.</returns>
    public PoseRecord Follow(in PoseRecord pose, BipedMap arms, float seconds)
    {
        secondsSeen += seconds;
        secondsLowered += seconds;
        if (secondsLowered is not { } since)
            return pose;
        if (since >= parameters.Duration)
        {
            End();
            return pose;
        }

        for (int i = 0; i < Bones.Length; i++)
            arms.RequireBone(Bones[i]).SetLocalPose(hold[i].Position, hold[i].Rotation);
        float share = since / parameters.Duration;
        return new PoseRecord(pose.Position + (share * share * parameters.Lowered.Position), pose.Angles + (share * share * parameters.Lowered.Angles));
    }

    /// <summary>Shows the weapon in hand from now on.</summary>
    void End()
    {
        if (secondsLowered != null)
            weapon?.LodGroup.ShowInstead(null);
        secondsLowered = null;
    }
}
