using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Player;

/// <summary>The dead take their gun down with them, and let go of it near the ground. Thrown off at once, it hung in the air before open fists.</summary>
public sealed partial class RagdollController
{
    /// <summary>The right hand stays round the gun until it or the hip is so near to the ground, but no longer. Metres and seconds.</summary>
    const float LetsGoAt = 0.5f, LongestGrip = 0.5f;

    /// <summary>Up or down, in radians.</summary>
    const float SteepestBarrel = 0.15f;

    /// <summary>What they died with, until it is in their hand or they have let go.</summary>
    WeaponId? own;

    /// <summary>Null without a gun, and when they have let go.</summary>
    WeaponDropController? held;

    /// <summary>Of the gun, against the right hand.</summary>
    (Vector3 Position, Quaternion Rotation) inHand;

    /// <summary>Where the gun is as long as the hand holds it. It turns in the hand, or its barrel would be in the ground first, and the gun stand on it.</summary>
    public (Vector3 Position, Quaternion Rotation) GunPose
    {
        get
        {
            Transform hand = Biped.RequireBone(BoneId.RightHand);
            Quaternion rotation = hand.Rotation * inHand.Rotation;
            Vector3 barrel = Vector3.Transform(Vector3.UnitZ, rotation), level = Normal(barrel with { Y = 0 });
            float tooSteep = Math.Max(0, MathF.Asin(Math.Clamp(MathF.Abs(barrel.Y), 0, 1)) - SteepestBarrel) * MathF.Sign(barrel.Y);
            rotation = Quaternion.CreateFromAxisAngle(Vector3.Cross(Vector3.UnitY, level), tooSteep) * rotation;
            return (hand.Position + Vector3.Transform(inHand.Position, hand.Rotation), rotation);
        }
    }

    /// <summary>To the side of the body on which the gun is, on the level.</summary>
    public Vector3 Beside(Vector3 gun)
    {
        Vector3 hip = Biped.RequireBone(BoneId.Hip).Position;
        Vector3 along = Normal((Biped.RequireBone(BoneId.Head).Position - ((Biped.RequireBone(BoneId.LeftFoot).Position + Biped.RequireBone(BoneId.RightFoot).Position) / 2)) with { Y = 0 });
        var side = new Vector3(along.Z, 0, -along.X);
        return Vector3.Dot(side, gun - hip) < 0 ? -side : side;
    }

    /// <summary>Puts the gun into their hand with which they died.</summary>
    public bool TryHold(WeaponDropController gun)
    {
        ArgumentNullException.ThrowIfNull(gun);
        if (gun.WeaponId != own)
            return false;
        own = null;
        held = gun;
        return true;
    }

    public bool IsHolding(WeaponDropController gun) => held == gun;

    void TakeGun(WeaponController? gun)
    {
        own = gun?.Id;
        held = null;
        if (gun == null)
            return;
        Transform hand = Biped.RequireBone(BoneId.RightHand);
        Quaternion back = Quaternion.Conjugate(hand.Rotation);
        inHand = (Vector3.Transform(gun.Transform.Position - hand.Position, back), back * gun.Transform.Rotation);
    }

    void LoosenGrip(float time)
    {
        float feet = Math.Min(Biped.RequireBone(BoneId.LeftFoot).Position.Y, Biped.RequireBone(BoneId.RightFoot).Position.Y);
        if (time > LongestGrip || Math.Min(Biped.RequireBone(BoneId.RightHand).Position.Y, Biped.RequireBone(BoneId.Hip).Position.Y) < feet + LetsGoAt)
            LetGo();
    }

    void LetGo()
    {
        own = null;
        held = null;
    }
}
