using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Effects;

/// <summary>
/// The own death, before the flight. The camera rises over the place where the player stood: the shot came to there, so that the killer is seen
/// from there, whatever stands around, and nobody's legs lie in the picture.
/// </summary>
public sealed partial class PlayerDieEffect
{
    /// <summary>Whoever can't be seen for so long, or has fallen, is looked for by the flight. Seconds.</summary>
    const float LongestUnseen = 0.15f;

    /// <summary>A killer who comes so near to the camera is about to run past it, and the flight begins. Metres.</summary>
    const float NearestKiller = 1.6f;

    /// <summary>The camera looks so far below the killer's face, as a part of the way to it: their card covers the lower part of the picture.</summary>
    const float BelowFace = 0.1f;

    /// <summary>Above the eyes, as a part of the way to the killer: the higher, the better one sees where they stand, but a hat from above is nobody.</summary>
    static ReadOnlySpan<float> Rises => [0.1f, 0.05f, 0];

    /// <summary>In metres.</summary>
    const float HighestRise = 0.8f;

    /// <param name="sink">Where the own eyes are after so many seconds.</param>
    /// <param name="turn">From the own view to another one, by a share.</param>
    /// <param name="begin">Seconds of it that are left out.</param>
    IEnumerator<Wait> LookAtKiller(Transform killer, Func<float, Vector3> sink, Func<Quaternion, float, Quaternion> turn, float begin)
    {
        Vector3 face = killer.Position + (Vector3.UnitY * FaceHeight);
        float? rise = FindRise(sink(0), sink(SecondsToSink), face);
        float duration = parameters.Look.Evaluate(Vector3.Distance(sink(0), face)), end = SecondsToFeel + (rise == null ? SecondsToTurn : duration), unseen = 0;
        var lookup = Assets.Load<Texture>(parameters.Grading);
        OcclusionControl.Instance.KeepClear(ClearAround, killer.Owner);
        bool hasEnded = false;
        try
        {
            for (float time = begin; time < end && unseen < LongestUnseen; time += World.Clock.FrameTime)
            {
                float turned = ShareOfTurn(time);
                face = FollowFace(killer, face);
                Vector3 place = Vector3.Lerp(sink(time), sink(0) + (Vector3.UnitY * (rise ?? 0)), turned);
                Vector3 seen = face - place;
                seen.Y -= seen.Length() * BelowFace;
                pivot.SetPose(place, turn(Rotations.Look(seen, Vector3.UnitY), turned));
                unseen = turned < 1 || (IsThere(killer) && CameraRoom.Sees(World, place, face, Chest)) ? 0 : unseen + World.Clock.FrameTime;
                SetGrading(lookup, Math.Clamp((((time - SecondsToFeel) / duration) - 0.5f) / FadeIn, 0, 1));
                if (turned == 1 && Vector3.Distance(face with { Y = 0 }, place with { Y = 0 }) < NearestKiller)
                    break;
                yield return Wait.Frame;
            }

            hasEnded = true;
        }
        finally
        {
            if (!hasEnded)
                RestoreColors();
            if (OcclusionControl.IsCreated)
                OcclusionControl.Instance.KeepClear(0);
        }
    }

    /// <summary>
    /// At the end of the flight that follows on the own death: until then the killer alone has colours. When these came back in between, the picture
    /// flickered.
    /// </summary>
    public void RestoreColors() => SetGrading(null, 0);

    /// <param name="sunk">Where it rises from.</param>
    /// <returns>Null if a wall hides the killer, who has shot through it or has run on.</returns>
    float? FindRise(Vector3 eyes, Vector3 sunk, Vector3 face)
    {
        float depth = eyes.Y - sunk.Y, distance = Vector3.Distance(eyes, face);
        float room = Math.Min(HighestRise, CameraRoom.FreeWay(World, sunk, Vector3.UnitY, depth + HighestRise) - depth);
        foreach (float part in Rises)
        {
            float rise = Math.Min(distance * part, room);
            if (CameraRoom.Sees(World, eyes + (Vector3.UnitY * rise), face, Chest))
                return rise;
        }

        return null;
    }
}
