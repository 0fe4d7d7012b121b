using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Effects;

/// <summary>
/// The end of a round: the blast throws the view back, to where the whole fire is seen to burst and rise. From where the player stood, they saw a wall, or
/// nothing but smoke.
/// </summary>
public sealed partial class PlayerDieEffect
{
    /// <summary>Until the view has turned to the fire, and until it is there from where it shows all of it.</summary>
    const float SecondsToFire = 0.2f, SecondsToFly = 1.1f;

    /// <summary>Of the fire's middle above the bomb, and half its width, in metres.</summary>
    const float MiddleOfFire = 5, HalfFire = 3;

    /// <summary>How high parts of it are that should be seen, in metres.</summary>
    static ReadOnlySpan<float> PartsOfFire => [0.6f, 2.5f, 5, 9];

    /// <summary>From the fire to the camera, in metres: nearer, it stands in the smoke.</summary>
    static ReadOnlySpan<float> FromFire => [18, 14];

    /// <summary>To both sides of where the player was, and of the camera above the fire, in degrees.</summary>
    static ReadOnlySpan<float> AroundFire => [0, 25, -25, 50, -50, 80, -80, 110, -110, 145, -145, 180];

    static ReadOnlySpan<float> AboveFire => [13, 22, 32];

    /// <summary>
    /// What it costs to leap there in the flash, since walls are in the way; a metre of the way; a degree by which one looks down; and a picture without a town.
    /// </summary>
    const float CostOfLeap = 0.3f, CostOfMetreThere = 0.015f, CostOfDegree = 0.005f, CostOfEmptiness = 2;

    /// <summary>The own body is thrown after the camera, and isn't drawn within so many metres.</summary>
    const float ClearOfFallen = 3;

    /// <summary>For the victims of a bomb and for all who are dead already. The camera stays there.</summary>
    public IEnumerator<Wait> LookAtFire(Vector3 bomb)
    {
        Vector3 eyes = LeaveEyes(), middle = bomb + (Vector3.UnitY * MiddleOfFire);
        var (place, over) = FindPlaceToSeeFire(eyes, bomb);
        Owner.GetOrAdd<CameraAnimationController>().Play(Parameters.Explosion.Movement);
        OcclusionControl.Instance.LeavesOut = IsFallenBefore;
        try
        {
            for (float time = 0; time < SecondsToFly; time += World.Clock.FrameTime)
            {
                Vector3 now = over is { } bend ? Bend(eyes, bend, place, Motion.Arrive(time / SecondsToFly)) : place;
                pivot.SetPose(now, Turn(Rotations.Look(middle - now, Vector3.UnitY), over == null ? 1 : Motion.Move(time / SecondsToFire)));
                yield return Wait.Frame;
            }
        }
        finally
        {
            if (OcclusionControl.IsCreated)
                OcclusionControl.Instance.LeavesOut = null;
        }
    }

    bool IsFallenBefore(ObjectOccludee thing) =>
        thing is RagdollOcclusionController && thing.GetBounds() is var body
        && Vector3.Distance(Transform.Position, Vector3.Clamp(Transform.Position, body.Least, body.Greatest)) < ClearOfFallen;

    /// <returns>A place from which one sees most of the fire, and the one over which one flies there; null if there is no way.</returns>
    (Vector3 Place, Vector3? Over) FindPlaceToSeeFire(Vector3 eyes, Vector3 bomb)
    {
        Vector3 away = (eyes - bomb) with { Y = 0 };
        away = away.Length() < 0.01f ? -Vector3.UnitZ : Vector3.Normalize(away);
        (Vector3 Place, Vector3? Over) best = (eyes, eyes);
        float most = float.MinValue;
        foreach (float metres in FromFire)
        {
            foreach (float turn in AroundFire)
            {
                foreach (float above in AboveFire)
                {
                    var (up, along) = MathF.SinCos(float.DegreesToRadians(above));
                    Vector3 place = bomb + (((Vector3.Transform(away, Rotations.FromAngles(0, turn)) * along) + (Vector3.UnitY * up)) * metres);
                    float worth = 1 - (Vector3.Distance(eyes, place) * CostOfMetreThere) - (above * CostOfDegree);
                    if (worth <= most || (worth -= 1 - SeenPartOfFire(place, bomb)) <= most || (worth -= (1 - TownPart(place, bomb)) * CostOfEmptiness) <= most)
                        continue;
                    Vector3? over = FindWay(eyes, place);
                    worth -= over == null ? CostOfLeap : 0;
                    if (worth > most)
                        (best, most) = ((place, over), worth);
                }
            }
        }

        return best;
    }

    float SeenPartOfFire(Vector3 place, Vector3 bomb)
    {
        Vector3 way = bomb - place, side = Vector3.Normalize(new Vector3(way.Z, 0, -way.X)) * HalfFire, middle = bomb + (Vector3.UnitY * MiddleOfFire);
        int seen = (CameraRoom.Sees(World, place, middle + side, 0) ? 1 : 0) + (CameraRoom.Sees(World, place, middle - side, 0) ? 1 : 0);
        foreach (float height in PartsOfFire)
            seen += CameraRoom.Sees(World, place, bomb + (Vector3.UnitY * height), 0) ? 1 : 0;
        return seen / (PartsOfFire.Length + 2f);
    }

    /// <summary>
    /// How much of the picture below the sky is the town around the fire, and neither a roof right before the camera nor what lies beyond the last houses, where
    /// nobody ever looks.
    /// </summary>
    float TownPart(Vector3 place, Vector3 bomb)
    {
        const float nearest = 7, farthest = 90;
        if (World.Drawing.Level is not { } level)
            return 1;
        Quaternion towardsFire = Rotations.Look((bomb - place) with { Y = 0 }, Vector3.UnitY);
        float seen = 0, all = 0;
        for (float aside = -40; aside <= 40; aside += 20)
        {
            for (float down = 4; down <= 28; down += 12, all++)
            {
                Vector3 way = Vector3.Transform(Vector3.UnitZ, towardsFire * Rotations.FromAngles(down, aside));
                if (level.TrySee(place, way, farthest, out Vector3 met, out _))
                    seen += Vector3.Distance(place, met) > nearest ? 1 : 0.5f;
            }
        }

        return seen / all;
    }

    /// <summary>Over the roofs, or straight on from under one.</summary>
    Vector3? FindWay(Vector3 eyes, Vector3 to)
    {
        foreach (Vector3 over in (ReadOnlySpan<Vector3>)[eyes with { Y = Math.Max(eyes.Y, to.Y) }, (eyes + to) / 2])
        {
            if (IsFree(eyes, over, to))
                return over;
        }

        return null;
    }

    bool IsFree(Vector3 from, Vector3 over, Vector3 to)
    {
        const int steps = 5;
        Vector3 last = from;
        for (int i = 1; i <= steps; i++)
        {
            Vector3 next = Bend(from, over, to, i / (float)steps);
            float length = Vector3.Distance(last, next);
            if (length > 0.01f && CameraRoom.SeenWay(World, last, (next - last) / length, length) < length)
                return false;
            last = next;
        }

        return true;
    }

    static Vector3 Bend(Vector3 from, Vector3 over, Vector3 to, float share) =>
        Vector3.Lerp(Vector3.Lerp(from, over, share), Vector3.Lerp(over, to, share), share);
}
