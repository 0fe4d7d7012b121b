/*
 * Turns the names of animator parameters into hashes once, when the class is first used, so that
 * per-frame reads and writes such as those in BodyAnimController pass a ready number instead of
 * hashing text. Each string has to match the name in the animator assets exactly, since another
 * spelling gives another hash. The values come from a call at run time, so they can't serve as
 * constants in case labels.
 */
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>The parameters of players' animators, by the numbers of their names.</summary>
static class BodyAnimParameters
{
    public static readonly int Inspect = Animator.Hash("Inspect");
    public static readonly int StartAiming = Animator.Hash("StartAiming");
    public static readonly int CancelAiming = Animator.Hash("CancelAiming");
    public static readonly int Aiming = Animator.Hash("Aiming");
    public static readonly int Take = Animator.Hash("Take");
    public static readonly int ActiveWeaponId = Animator.Hash("ActiveWeaponId");
    public static readonly int Shoot = Animator.Hash("Shoot");
    public static readonly int Reload = Animator.Hash("Reload");
    public static readonly int InsertRound = Animator.Hash("InsertRound");
    public static readonly int FinishReload = Animator.Hash("FinishReload");
    public static readonly int PlantBomb = Animator.Hash("PlantBomb");
    public static readonly int Defusing = Animator.Hash("Defusing");
    public static readonly int Kneeling = Animator.Hash("Kneeling");
    public static readonly int AttackVariant = Animator.Hash("AttackVariant");
    public static readonly int Recoil = Animator.Hash("Recoil");
    public static readonly int Turn = Animator.Hash("Turn");
    public static readonly int TurnAngle = Animator.Hash("TurnAngle");
    public static readonly int MotionX = Animator.Hash("MotionX");
    public static readonly int MotionY = Animator.Hash("MotionY");
    public static readonly int MotionSpeed = Animator.Hash("MotionSpeed");
    /// <summary>
    /// Held as a part of a right angle: TurnHips multiplies it by 90, so 0.5 turns the hips by 45
    /// degrees. Written in degrees, 45 would also pass the limit of about 32.8 that a float has in
    /// the snapshot.
    /// </summary>
    public static readonly int HipTurn = Animator.Hash("HipTurn");
    public static readonly int GaitRate = Animator.Hash("GaitRate");
    public static readonly int AirPose = Animator.Hash("AirPose");
    public static readonly int Stance = Animator.Hash("Stance");
    public static readonly int CrouchIdle = Animator.Hash("CrouchIdle");
    public static readonly int AimPoseBlend = Animator.Hash("AimPoseBlend");
    /// <summary>
    /// BodyAnimController writes 0 for first person and 1 otherwise, on a change of view and on
    /// coming into sight.
    /// </summary>
    public static readonly int ViewBlend = Animator.Hash("ViewBlend");
    public static readonly int GaitPhase = Animator.Hash("GaitPhase");
}
