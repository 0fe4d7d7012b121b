using System.Collections.Immutable;
using System.Numerics;

namespace Quorvane.Zandrove.Player;

/// <summary>What movement, aim and weapons make the animator do.</summary>
public sealed partial class BodyAnimController
{
    /// <summary>What is done with the weapon in hand, and so ends with it.</summary>
    static readonly ImmutableArray<int> WeaponActions =
    [
        BodyAnimParameters.Shoot, BodyAnimParameters.Reload, BodyAnimParameters.InsertRound, BodyAnimParameters.FinishReload,
        BodyAnimParameters.Inspect, BodyAnimParameters.StartAiming, BodyAnimParameters.CancelAiming, BodyAnimParameters.PlantBomb,
    ];

    public void Inspect() => Animator.SetTrigger(BodyAnimParameters.Inspect);

    public void StartAiming()
    {
        Animator.ResetTrigger(BodyAnimParameters.CancelAiming);
        Animator.SetTrigger(BodyAnimParameters.StartAiming);
    }

    public void SetAiming(bool aiming) => Animator.SetBool(BodyAnimParameters.Aiming, aiming);

    public void CancelAiming() => Animator.SetTrigger(BodyAnimParameters.CancelAiming);

    /// <summary>Takes a weapon in hand. What the last one was still asked to do is forgotten.</summary>
    public void PlayTake(int weaponId)
    {
        ForgetActions();
        Animator.SetInteger(BodyAnimParameters.ActiveWeaponId, weaponId);
        Animator.SetTrigger(BodyAnimParameters.Take);
    }

    public void SetActiveWeaponId(int weaponId)
    {
        if (occludee.IsVisible)
            Animator.SetInteger(BodyAnimParameters.ActiveWeaponId, weaponId);
    }

    public void Shoot()
    {
        if (!occludee.IsVisible)
            return;
        Animator.ResetTrigger(BodyAnimParameters.FinishReload);
        Animator.SetTrigger(BodyAnimParameters.Shoot);
    }

    public void Reload()
    {
        Animator.ResetTrigger(BodyAnimParameters.InsertRound);
        Animator.ResetTrigger(BodyAnimParameters.FinishReload);
        Animator.SetTrigger(BodyAnimParameters.Reload);
    }

    public void InsertRound() => Animator.SetTrigger(BodyAnimParameters.InsertRound);

    public void FinishReload() => Animator.SetTrigger(BodyAnimParameters.FinishReload);

    public void PlantBomb() => Animator.SetTrigger(BodyAnimParameters.PlantBomb);

    /// <summary>Whoever has done takes the weapon in hand, whatever it was asked to do meanwhile.</summary>
    public void SetDefusing(bool defusing)
    {
        Animator.SetBool(BodyAnimParameters.Defusing, defusing);
        Animator.ResetTrigger(BodyAnimParameters.Take);
        ForgetActions();
    }

    /// <summary>Whoever has no body any more has stood up.</summary>
    public void SetKneeling(bool kneeling) => animator?.SetBool(BodyAnimParameters.Kneeling, kneeling);

    public void SetAttackVariant(int variant) => Animator.SetInteger(BodyAnimParameters.AttackVariant, variant);

    public void SetRecoil(float value) => Animator.SetFloat(BodyAnimParameters.Recoil, value);

    /// <summary>Steps round on the spot.</summary>
    /// <param name="angle">Degrees; positive turns to the right.</param>
    public void Turn(float angle)
    {
        Animator.SetTrigger(BodyAnimParameters.Turn);
        Animator.SetFloat(BodyAnimParameters.TurnAngle, angle);
    }

    /// <summary>How the player moves in relation to where the model looks; length 1 is a full run.</summary>
    public void SetMotion(float x, float y)
    {
        var motion = new Vector2(x, y);
        gait.Follow(motion * fullSpeed, Animator.GetFloat(BodyAnimParameters.Stance), World.Clock.FrameTime);
        Animator.SetFloat(BodyAnimParameters.MotionX, gait.Motion.X);
        Animator.SetFloat(BodyAnimParameters.MotionY, gait.Motion.Y);
        Animator.SetFloat(BodyAnimParameters.MotionSpeed, motion.Length());
        Animator.SetFloat(BodyAnimParameters.HipTurn, gait.HipTurn / RightAngle);
        Animator.SetFloat(BodyAnimParameters.GaitRate, gait.Rate);
    }

    /// <summary>Below 0 in the air and in the knees after landing.</summary>
    public void SetAirPose(float value) => Animator.SetFloat(BodyAnimParameters.AirPose, value);

    /// <summary>1 upright, 0 crouched.</summary>
    public void SetStance(float value) => Animator.SetFloat(BodyAnimParameters.Stance, value);

    public void SetCrouchIdle(bool isIdle) => Animator.SetBool(BodyAnimParameters.CrouchIdle, isIdle);

    /// <summary>How far the weapon is held for crouching, from 0 to 1.</summary>
    public void SetAimPoseBlend(float value) => Animator.SetFloat(BodyAnimParameters.AimPoseBlend, value);

    void ForgetActions()
    {
        foreach (int action in WeaponActions)
            Animator.ResetTrigger(action);
    }
}
