using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Weapons;

/// <summary>Finds whom a stab hits: whoever is about the middle of the view and near, not only who stands in the very middle.</summary>
static class KnifeHitSampler
{
    /// <summary>Somebody may stand so near that the eyes are inside of them. Metres behind the eyes.</summary>
    const float Behind = 0.4f;

    /// <summary>Metres from the eyes.</summary>
    public const float BladeReach = 1.1f;

    /// <summary>Height of the view one metre ahead, for the 60 degrees of the player's camera.</summary>
    const float ViewHeight = 1.1547f;

    /// <param name="eyes">The attacker's.</param>
    public static bool Sample(
        Physics physics, Transform eyes, PlayerHitController attacker, KnifeSwingParameters swing, HitParameters parameters, out HitboxHit hit, out PlayerHitController? victim)
    {
        hit = default;
        victim = FindVictim(physics, eyes, attacker, swing.VictimProbes);
        if (victim == null)
            return false;
        victim.EnableBoneHit();
        try
        {
            foreach (Vector2 sample in swing.HitboxSamples)
            {
                Vector3 way = WayThrough(eyes, sample.X * swing.HorizontalSpread, sample.Y * swing.VerticalSpread);
                float distance = physics.CastRay(eyes.Position, way, BladeReach, out RayHit wall, (int)Layers.BulletMask) ? wall.Distance : BladeReach;
                if (victim.CastRay(eyes.Position, way, ref distance) is not { } part)
                    continue;
                hit = new HitboxHit(
                    default,
                    eyes.Position + (way * distance),
                    parameters.Impulse,
                    parameters.DamageFor(part, eyes.Forward, BladeReach),
                    parameters.ArmorPenetration,
                    part.Bone,
                    Penetrated: false);
                return true;
            }
        }
        finally
        {
            victim.DisableBoneHit();
        }

        return false;
    }

    static PlayerHitController? FindVictim(Physics physics, Transform eyes, PlayerHitController attacker, Vector3[] probes)
    {
        foreach (Vector3 probe in probes)
        {
            Vector3 way = WayThrough(eyes, probe.X, probe.Y);
            Vector3 from = eyes.Position - (eyes.Forward * Behind);
            float reach = probe.Z;

            // Walls count from the eyes on: one that the attacker has at their back protects nobody.
            if (physics.CastRay(eyes.Position, way, reach - Behind, out RayHit wall, (int)Layers.BulletMask))
                reach = Behind + wall.Distance;
            while (physics.CastRay(from, way, reach, out RayHit met, 1 << Layers.PlayerBody, triggers: true))
            {
                var found = met.Object.Parent!.Require<PlayerHitController>();
                if (found != attacker)
                    return found;

                // The attacker's own body lies around the eyes.
                from = met.Point + (way * HitCaster.Inside);
                reach -= met.Distance + HitCaster.Inside;
            }
        }

        return null;
    }

    /// <summary>Right and up from the middle of the view, in heights of it.</summary>
    static Vector3 WayThrough(Transform eyes, float right, float up) =>
        Vector3.Normalize(eyes.Forward + (((eyes.Right * right) + (eyes.Up * up)) * ViewHeight));
}
