using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.App.Checks;

/// <summary>
/// Whether bullets meet what players see: many looks from where they stand, against the colliders on the same way. Leaves, cloth,
/// rails and lanterns stop no bullet, so some shots go through what one sees; none should stop where nothing is.
/// </summary>
static class ShotsAndSight
{
    const int LooksOfPlace = 160;
    const float Reach = 45;

    /// <summary>Metres by which a collider may be coarser than what it stands for.</summary>
    const float Coarseness = 0.12f;

    /// <summary>Side of the cubes that faults are gathered in.</summary>
    const float Apart = 0.75f;

    const int PlacesToName = 5;

    public static IEnumerable<LevelMeasure> Measure(World world, string level, IReadOnlyList<Vector3> eyes)
    {
        BakedLevel drawn = Assets.Load<BakedLevel>($"levels/{level}/level.json");
        var random = new WorldRandom(3);
        var stopped = new Dictionary<Vector3, int>();
        var passed = new Dictionary<Vector3, int>();
        foreach (Vector3 eye in eyes)
        {
            for (int look = 0; look < LooksOfPlace; look++)
            {
                Vector3 way = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(random.Range(-18f, 18f), random.Range(0f, 360f)));
                float sight = drawn.TrySee(eye, way, Reach, out Vector3 seen, out _) ? Vector3.Distance(eye, seen) : Reach;
                bool isStopped = world.Physics.CastRay(eye, way, Reach, out RayHit hit, (int)Layers.BulletMask);
                float shot = isStopped ? hit.Distance : Reach;
                if (shot < sight - Coarseness && !drawn.TrySee(hit.Point + (hit.Normal * Coarseness), -hit.Normal, 2 * Coarseness, out _, out _))
                    Note(stopped, hit.Point);
                else if (sight < shot - Coarseness && !(isStopped && Vector3.Dot(seen - hit.Point, hit.Normal) < Coarseness))
                    Note(passed, seen);
            }
        }

        float thousands = eyes.Count * LooksOfPlace / 1000f;
        yield return new("shots that stop in the air", stopped.Values.Sum() / thousands, "‰", null, 8, Worst(stopped));
        yield return new("shots through what one sees", passed.Values.Sum() / thousands, "‰", null, 65, Worst(passed));
    }

    static void Note(Dictionary<Vector3, int> places, Vector3 place)
    {
        place = Vector3.Round(place / Apart) * Apart;
        places[place] = places.GetValueOrDefault(place) + 1;
    }

    static string Worst(Dictionary<Vector3, int> places) =>
        string.Join(", ", places.OrderByDescending(p => p.Value).Take(PlacesToName).Select(p => FormattableString.Invariant($"({p.Key.X:0.#}, {p.Key.Y:0.#}, {p.Key.Z:0.#})")));
}
