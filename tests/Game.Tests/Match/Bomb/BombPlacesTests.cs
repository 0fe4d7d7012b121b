/*
 * Lets a player down all over each bomb site of a level and checks where a bomb planted from there
 * would rest. FindStands yields the places for the feet, the test turns the planter's hand around
 * each, BombController.FindGround gives the resting place, and IsSeen judges it. Faults are
 * gathered first, so that one failure lists up to ten places.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match.Bomb;

public sealed class BombPlacesTests
{
    const float Radius = 0.32f;
    const float Height = 1.75f;

    /// <summary>Of somebody who plants, from the feet.</summary>
    static readonly Vector3 hand = new(0.16f, 0.99f, 0.44f);

    /// <summary>
    /// Read from the level files, so a new level with bomb sites is tested without a change here.
    /// </summary>
    public static TheoryData<string> Levels => [.. LevelObjects.Names.Where(static name => LevelFile.Read(name).BombSites.Length > 0)];

    /// <summary>On every crate, cart and sledge, at its edge too, and whatever way one looks.</summary>
    [Theory]
    [MemberData(nameof(Levels))]
    public void A_planted_bomb_stands_on_what_one_sees_wherever_one_stands_in_a_site(string level)
    {
        using var world = new World();
        using World.Scope scope = world.Enter();
        Layers.SetUp(world.Physics);
        LevelObjects.Build(level, visible: false);
        int raised = 0;
        var wrong = new List<string>();
        foreach (BombSite site in world.FindComponents<BombSite>())
        {
            foreach (Vector3 feet in FindStands(world.Physics, site.ZoneBounds))
            {
                // Counts the stands more than 0.9 above the bottom of the zone, to prove that the
                // search found more than the floor.
                raised += feet.Y > site.ZoneBounds.Least.Y + 0.9f ? 1 : 0;
                for (int yaw = 0; yaw < 360; yaw += 45)
                {
                    // Eight directions, 45 degrees apart. A hand that reaches out of the site is
                    // skipped, though the feet may be inside.
                    Vector3 reached = feet + Vector3.Transform(hand, Rotations.FromAngles(0, yaw));
                    if (site.Contains(reached) && !IsSeen(world.Physics, BombController.FindGround(feet, reached)))
                        wrong.Add($"{site.Type} {feet} {yaw}°");
                }
            }
        }

        Assert.True(raised > 20, "Nobody has stood on anything.");
        Assert.True(wrong.Count == 0, $"{wrong.Count} times: {string.Join("; ", wrong.Take(10))}");
    }

    /// <summary>On something that stops bullets, and not in a gap between barrels.</summary>
    static bool IsSeen(Physics physics, Vector3 ground)
    {
        const float bombHeight = 0.15f, nearest = 1.2f;
        Vector3 bomb = ground + new Vector3(0, bombHeight, 0);
        // The ray down starts 0.15 above the ground and is 0.3 long, so something must lie within
        // 0.15 below it. Then one of twelve tilted rays, 30 degrees apart, has to run 1.2 without
        // a hit.
        return physics.CastRay(bomb, -Vector3.UnitY, 2 * bombHeight, out _, (int)Layers.BulletMask)
            && Enumerable.Range(0, 12).Any(i => !physics.CastRay(bomb, Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(-20, i * 30)), nearest, out _, (int)Layers.BulletMask));
    }

    /// <summary>Lets a player down everywhere in the zone.</summary>
    static IEnumerable<Vector3> FindStands(Physics physics, Bounds zone)
    {
        const float step = 0.2f;
        for (float x = zone.Least.X; x <= zone.Greatest.X; x += step)
        {
            for (float z = zone.Least.Z; z <= zone.Greatest.Z; z += step)
            {
                // Searches from the top and stops at the first good landing, so each column gives
                // at most one stand, such as the top of a crate and not the floor beneath it.
                for (float y = zone.Greatest.Y; y >= zone.Least.Y; y -= step)
                {
                    var middle = new Vector3(x, y + (Height / 2), z);
                    // Skips a start that already touches something, and a slope steeper than about
                    // 45 degrees, where the upward part of the normal falls below 0.7.
                    if (!physics.CastCapsule(middle, Radius, Height, -Vector3.UnitY, Height, out RayHit hit, (int)Layers.SolidMask) || hit.Distance < 0.01f || hit.Normal.Y < 0.7f)
                        continue;
                    // The feet began at y, half a height below the capsule's middle, and sank by
                    // the distance of the hit.
                    yield return new Vector3(x, y - hit.Distance, z);
                    break;
                }
            }
        }
    }
}
