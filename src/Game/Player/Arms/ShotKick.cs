using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Player;

/// <summary>Throws the first-person arms back with each shot of the gun in them. The blow is there in the picture of the flash, and gone before the next.</summary>
sealed class ShotKick(ArmsKicks kinds)
{
    GunController? gun;
    ArmsKickParameters parameters = null!;
    int shots;
    float sinceShot;

    /// <summary>Goes up by one with each shot, and fades.</summary>
    float burst;
    Swing lifted;

    /// <param name="next">Null for whatever fires no bullets.</param>
    public void Take(GunController? next)
    {
        gun = next;
        burst = 0;
        lifted = default;
        if (next == null)
            return;
        parameters = kinds.Of(next.Id);
        shots = next.ShotCount;
        sinceShot = parameters.Duration;
    }

    /// <returns>The pose with the blow of the last shots added.</returns>
    public PoseRecord Follow(in PoseRecord arms, float seconds)
    {
        if (gun == null)
            return arms;
        burst *= MathF.Exp(-seconds / parameters.BurstFade);
        sinceShot += seconds;
        if (gun.ShotCount > shots)
        {
            shots = gun.ShotCount;
            sinceShot = 0;
            burst++;
        }

        float strength = gun.AnimationParameters.ArmsKickMult;
        float blow = strength * parameters.Curve.Evaluate(Math.Min(sinceShot / parameters.Duration, 1));
        lifted.Follow(1 - MathF.Exp(-burst / parameters.BurstShots), parameters.SettleRate, seconds);
        float lift = strength * lifted.Value;
        float side = blow * SideOf(shots);
        return new PoseRecord(
            arms.Position + (blow * parameters.Shot.Position) + (side * parameters.Aside.Position) + (lift * parameters.Burst.Position),
            arms.Angles + (blow * parameters.Shot.Angles) + (side * parameters.Aside.Angles) + (lift * parameters.Burst.Angles));
    }

    /// <summary>From −1 to 1, with steps of the golden section: neighbours are far apart, nothing repeats, and no chance of the match is used up.</summary>
    static float SideOf(int shot) => (shot * 0.618034f % 1 * 2) - 1;
}
