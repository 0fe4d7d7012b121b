/*
 * Turns recoil, stance, aiming and speed into bullet directions and the kick of the view.
 * UpdateSpread moves the multipliers and the dispersion towards their targets; AimShot reads them,
 * steps the recoil and leaves one cast per bullet in casts, which Fire then follows.
 * ApplyViewRecoil uses the same values for crosshair and camera, so it comes after UpdateSpread,
 * as in ReplayShots.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Weapons;

/// <summary>Where shots go beside the aim: the gun's pattern, and chance as far as its carrier moves.</summary>
public sealed partial class GunController
{
    /// <summary>How quickly the spread follows what its carrier does.</summary>
    const float FollowRate = 20;

    readonly CrosshairSpread crosshair = new();
    RecoilModel recoil = null!;
    /// <summary>
    /// Both multipliers carry over from frame to frame; 1 is the target for standing without
    /// collimator aim.
    /// </summary>
    float recoilMultiplier = 1;
    float accuracyMultiplier = 1;
    /// <summary>
    /// Degrees of stray that a shot has even without any recoil.
    /// </summary>
    float dispersion = 1;

    public float RecoilProgress => recoil.Progress;

    /// <summary>
    /// Hands out the one object that ApplyViewRecoil rewrites, so a holder sees new angles without
    /// asking again.
    /// </summary>
    public override CrosshairSpread GetCrosshairSpread() => crosshair;

    void UpdateSpread()
    {
        MovementData movement = Carrier.Movement.Data;
        float speed = movement.Velocity.Length();
        bool isStanding = movement.Stance > 0.5f;
        (float recoilTarget, float accuracyTarget) = (isStanding, IsCollimatorAiming) switch
        {
            (true, false) => (1, 1),
            (true, true) => (Parameters.RecoilAimMult, Parameters.AccuracyAimMult),
            (false, false) => (Parameters.RecoilMultOnCrouch, Parameters.AccuracyMultOnCrouch),
            (false, true) => (Parameters.RecoilAimMultOnCrouch, Parameters.AccuracyAimMultOnCrouch),
        };

        // The exponent makes the result independent of frame rate: at 60 frames a second about
        // 0.28 of the gap closes per frame, and two frames of half the length close just as much.
        float follow = 1 - MathF.Exp(-FollowRate * DeltaTime);
        recoilMultiplier = float.Lerp(recoilMultiplier, recoilTarget, follow);
        accuracyMultiplier = float.Lerp(accuracyMultiplier, accuracyTarget, follow);
        dispersion = float.Lerp(dispersion, Parameters.AccuracyAdditiveCurve.Evaluate(speed) * accuracyMultiplier, follow);
        if (aim.Current != AimState.NotAiming || Parameters.SightType == SightType.Default)
            return;
        // From the hip, a gun with a special sight takes its value at once, replacing the smoothed
        // one; the next blend starts from here.
        float fromHip = Parameters.AdditiveNoAimDispersionCurve.Evaluate(speed);
        dispersion = Parameters.SightType == SightType.CollimatorSight ? fromHip * accuracyMultiplier : fromHip;
    }

    /// <summary>Fills <see cref="casts"/> with the bullets of one shot.</summary>
    /// <returns>The direction of the whole shot.</returns>
    Vector3 AimShot()
    {
        // Step returns the kick built up by earlier shots and only then sets out for the next
        // pattern point. Fire must have set LastShotTime before.
        RecoilState kick = recoil.Step(LastShotTime);
        bool isShell = Parameters.AmmunitionType == AmmunitionType.ShotgunShell;
        // A shell leaves out the recoil spread here because AddPellets scales its rings with it;
        // dispersion still moves the shell as a whole.
        Vector2 stray = Stray(World.Random.Range(0f, 360f), World.Random.Value) * ((isShell ? 0 : accuracyMultiplier * kick.Spread) + dispersion);

        // The eyes themselves: recoil turns only what the camera sees.
        Transform eyes = Carrier.Aim.AimPivot;
        Vector3 origin = Carrier.Aim.ShotOrigin;
        Vector3 direction = Turn(
            eyes.Forward, eyes.Right, eyes.Up, (recoilMultiplier * kick.Vertical) + stray.X, (recoilMultiplier * kick.Horizontal) + stray.Y);
        casts.Clear();
        if (isShell)
            AddPellets(eyes, origin, direction, kick.Spread * accuracyMultiplier);
        else
            casts.Add(new BulletCast(origin, direction));
        return direction;
    }

    /// <summary>Each ring of pellets is cut into equal pieces, with a pellet somewhere in each.</summary>
    void AddPellets(Transform eyes, Vector3 origin, Vector3 direction, float scale)
    {
        float inner = 0;
        foreach (PelletGroup ring in Parameters.ShotgunShellParameters.Pellets)
        {
            float piece = 360f / ring.Count;
            for (int i = 0; i < ring.Count; i++)
            {
                // A ring begins where the one before ended. With 4 pellets a piece is 90 degrees,
                // so the second lies between 90 and 180.
                float radius = World.Random.Range(inner, ring.Spread) * scale;
                Vector2 stray = Stray(World.Random.Range(i * piece, (i + 1) * piece), radius);
                casts.Add(new BulletCast(origin, Turn(direction, eyes.Right, eyes.Up, stray.X, stray.Y)));
            }

            inner = ring.Spread;
        }
    }

    /// <summary>Lets the view follow a part of the recoil.</summary>
    void ApplyViewRecoil()
    {
        if (!IsFirstPerson)
            return;
        // Evaluate starts from what the last shot left and doesn't alter that, so asking every
        // frame leaves the next shot unchanged.
        RecoilState kick = recoil.Evaluate(Time);
        float vertical = kick.Vertical * recoilMultiplier;
        float horizontal = kick.Horizontal * recoilMultiplier;
        crosshair.RecoilAngle = Math.Max(vertical, horizontal);
        crosshair.SpreadAngle = kick.Spread + dispersion;
        float part = Parameters.RecoilParameters.ViewKickScale;
        Carrier.MainCameraHolder.SetLocalPose(default, Rotations.FromAngles(-vertical * part, horizontal * part));
    }

    void ResetView()
    {
        // Without this the camera would keep the last pose that ApplyViewRecoil gave it.
        if (IsFirstPerson)
            Player?.MainCameraHolder.SetLocalPose(default, Quaternion.Identity);
    }

    /// <summary>A point beside the aim: x up, y to the right.</summary>
    static Vector2 Stray(float degrees, float length)
    {
        // 0 degrees points right and 90 straight down.
        var (sine, cosine) = MathF.SinCos(float.DegreesToRadians(degrees));
        return new Vector2(-sine, cosine) * length;
    }

    /// <summary>
    /// Turns sideways first, then up; the order matters because rotations don't commute. Both axes
    /// must have length 1.
    /// </summary>
    static Vector3 Turn(Vector3 direction, Vector3 right, Vector3 up, float upDegrees, float rightDegrees) => Vector3.Transform(
        Vector3.Transform(direction, Quaternion.CreateFromAxisAngle(up, float.DegreesToRadians(rightDegrees))),
        Quaternion.CreateFromAxisAngle(right, float.DegreesToRadians(-upDegrees)));
}
