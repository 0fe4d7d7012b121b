using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Effects;

/// <summary>
/// The own death, before the flight, and that of somebody whom the player watches. The camera rises over the place where the player stood: the shot came to there, so that the killer is seen
/// from there, whatever stands around, and nobody's legs lie in the picture.
/// </summary>
public sealed partial class PlayerDieEffect
{
    /// <summary>Of whomever a wall hides for so long, the picture comes. Seconds.</summary>
    const float LongestUnseen = 0.15f;

    /// <summary>A killer who comes so near to the camera is about to run past it, and the flight begins. Metres.</summary>
    const float NearestKiller = 2.2f;

    /// <summary>The killer's face is so far above the middle, as a part of the way to the picture's edge: their card covers the lower part.</summary>
    const float AboveMiddle = 0.18f;

    /// <summary>Above the eyes, as a part of the way to the killer, if they are better seen from there: over a counter or a crate.</summary>
    static ReadOnlySpan<float> Rises => [0, 0.05f, 0.1f];

    /// <summary>In metres.</summary>
    const float HighestRise = 0.8f;

    /// <summary>To the sides of the eyes, in metres: past a lantern or a post.</summary>
    static ReadOnlySpan<float> Asides => [0, 0.5f, -0.5f, 1, -1];

    /// <summary>From whoever is nearer than this the camera goes back, if there is room: one saw a chest. Metres.</summary>
    const float NotNearer = 3;

    /// <summary>Towards the killer, in metres: past a shutter, or over a boat.</summary>
    static ReadOnlySpan<float> Aheads => [0, 1.5f, 3, 4.5f];

    /// <summary>What a place is worth from which something right before the camera fills the picture around the killer, and a metre aside or ahead.</summary>
    const float WorthCovered = 0.25f, CostOfMetre = 0.1f;

    /// <summary>With less of the picture free, it stays only for so many seconds: a post filled a third of it until the flight began.</summary>
    const float LeastClear = 0.75f, SecondsToGlance = 0.1f;

    /// <summary>From here on it isn't worth looking for a better place.</summary>
    const float WellSeen = 0.85f;

    /// <summary>What should be seen of a killer, in metres above their feet. A place that shows less must gain more than it costs to go there.</summary>
    static ReadOnlySpan<float> Heights => [FaceHeight, 1.2f, 0.8f, 0.4f];

    /// <summary>And in metres beside their middle: a lamp post lay across somebody's arm all the time.</summary>
    static ReadOnlySpan<float> Shoulders => [-0.3f, -0.15f, 0.15f, 0.3f];

    /// <summary>
    /// The picture shows so many metres of the killer's height: nobody looks for a speck. The fewer, the more of a gap beside a wall or between two posts is
    /// left of it.
    /// </summary>
    static ReadOnlySpan<float> ShownMetres => [4.2f, 3.5f, 3];

    /// <summary>No picture shows more than a telescope does, in degrees.</summary>
    const float Narrowest = 9;

    /// <summary>So far beside the middle the killer may be, as parts of the way to the picture's edge: the wall at their side leaves it.</summary>
    static ReadOnlySpan<float> Besides => [0, 0.35f, -0.35f, 0.6f, -0.6f];

    /// <summary>What a picture is worth whose killer stands at its edge, and what one that shows them a metre larger.</summary>
    const float CostOfBeside = 0.25f, CostOfLarger = 0.04f;

    /// <param name="fliesOn">A flight follows, which begins at once where there is little to see. Else the look lasts as long as a death.</param>
    /// <param name="sink">Where the own eyes are after so many seconds.</param>
    /// <param name="begin">Seconds of it that are left out.</param>
    IEnumerator<Wait> LookAtKiller(Transform killer, bool fliesOn, Func<float, Vector3> sink, float begin)
    {
        Vector3 face = killer.Position + (Vector3.UnitY * FaceHeight);
        Vector3? better = FindPlace(sink(0), sink(SecondsToSink), killer.Position);
        float duration = fliesOn ? parameters.Look.Evaluate(Vector3.Distance(sink(0), face)) : parameters.Duration, end = SecondsToFeel + duration, unseen = 0;
        var lookup = Assets.Load<Texture>(parameters.Grading);
        var camera = Owner.Require<Camera>();
        float wide = camera.FieldOfView;
        Frame frame = FindFrame(better ?? sink(0), face);
        if (fliesOn && frame.Clear < LeastClear)
            end = Math.Min(end, SecondsToFeel + SecondsToTurn + SecondsToGlance);
        OcclusionControl.Instance.KeepClear(ClearAround, killer.Owner);
        bool hasEnded = false;
        try
        {
            for (float time = begin; time < end && (!fliesOn || unseen < LongestUnseen || ShareOfTurn(time) < 1); time += World.Clock.FrameTime)
            {
                float turned = ShareOfTurn(time);
                face = FollowFace(killer, face);
                Vector3 place = Vector3.Lerp(sink(time), better ?? sink(0), turned);
                Vector3 seen = face - place;
                camera.FieldOfView = float.Lerp(wide, Math.Min(wide, AngleFrom(seen.Length(), frame.Metres)), turned);
                seen += frame.Aside;
                seen.Y -= seen.Length() * AboveMiddle * MathF.Tan(float.DegreesToRadians(camera.FieldOfView / 2));
                pivot.SetPose(place, Turn(Rotations.Look(seen, Vector3.UnitY), turned));
                unseen = IsThere(killer) && CameraRoom.SeesWhole(World, place, face) ? 0 : unseen + World.Clock.FrameTime;
                SetGrading(lookup, Math.Min(1, time / SecondsToPale));
                if (fliesOn && turned == 1 && Vector3.Distance(face with { Y = 0 }, place with { Y = 0 }) < NearestKiller)
                    break;
                yield return Wait.Frame;
            }

            hasEnded = true;
        }
        finally
        {
            if (!hasEnded || !fliesOn)
                RestorePicture();
            if (OcclusionControl.IsCreated)
                OcclusionControl.Instance.KeepClear(0);
        }
    }

    /// <summary>
    /// At the end of the flight that follows on the own death: until then the killer alone has colours. When these came back in between, the picture
    /// flickered.
    /// </summary>
    public void RestorePicture()
    {
        SetGrading(null, 0);
        Owner.Get<Camera>()?.FieldOfView = MainCamera.FieldOfView;
    }

    /// <summary>In which the killer is as large as they should be, in degrees.</summary>
    static float AngleFrom(float metres, float shown) => Math.Max(Narrowest, 2 * float.RadiansToDegrees(MathF.Atan(shown / 2 / metres)));

    /// <summary>Near the own eyes, from where most of the killer is seen, and little else.</summary>
    /// <param name="sunk">Where it rises from.</param>
    /// <param name="feet">Of the killer.</param>
    /// <returns>Null if a wall hides the killer, who has shot through it or has run on.</returns>
    Vector3? FindPlace(Vector3 eyes, Vector3 sunk, Vector3 feet)
    {
        Vector3 way = (feet - eyes) with { Y = 0 };
        float depth = eyes.Y - sunk.Y, distance = way.Length();
        way = distance < 0.01f ? Vector3.UnitZ : way / distance;
        if (distance < NotNearer)
        {
            float back = Math.Min(CameraRoom.FreeWay(World, eyes, -way, NotNearer - distance), CameraRoom.FreeWay(World, sunk, -way, NotNearer - distance));
            (eyes, sunk, distance) = (eyes - (way * back), sunk - (way * back), distance + back);
        }

        Vector3? best = null;
        float most = 0;
        foreach (float ahead in Aheads)
        {
            if (ahead > distance / 2)
                break;
            foreach (float aside in Asides)
            {
                float cost = (MathF.Abs(aside) + ahead) * CostOfMetre;
                if (1 - cost <= most + 0.01f)
                    continue;   // it can't be better
                Vector3 direction = new Vector3(way.Z, 0, -way.X) * MathF.Sign(aside);
                Vector3 beside = aside == 0 ? sunk : sunk + (direction * CameraRoom.FreeWay(World, sunk, direction, MathF.Abs(aside)));
                float room = Math.Min(HighestRise, CameraRoom.FreeWay(World, beside, Vector3.UnitY, depth + HighestRise) - depth);
                foreach (float part in Rises)
                {
                    Vector3 place = beside + (Vector3.UnitY * (depth + Math.Min(distance * part, room))) + (way * ahead);
                    float worth = SeenPart(place, feet) - cost;
                    if (worth <= most + 0.01f)
                        continue;
                    worth *= float.Lerp(WorthCovered, 1, ClearPart(place, feet + (Vector3.UnitY * FaceHeight)));
                    if (worth > most + 0.01f && (ahead == 0 || IsFree(eyes, place)))
                        (best, most) = (place, worth);
                }

                if (most >= WellSeen - (MathF.Abs(aside) * CostOfMetre))
                    return best;
            }
        }

        return best;

        bool IsFree(Vector3 from, Vector3 to) =>
            Vector3.Distance(from, to) is var length && CameraRoom.FreeWay(World, from, (to - from) / length, length) >= length - 0.01f;
    }

    /// <summary>Of the picture around the killer.</summary>
    float ClearPart(Vector3 place, Vector3 face) => CameraRoom.ClearPart(World, place, face, AngleFrom(Vector3.Distance(place, face), ShownMetres[0]));

    /// <summary>The picture of the killer in which the least is filled by what stands right before the camera.</summary>
    Frame FindFrame(Vector3 place, Vector3 face)
    {
        Vector3 way = face - place;
        float distance = way.Length(), most = 0;
        Vector3 side = new Vector3(way.Z, 0, -way.X) / Math.Max(0.01f, (way with { Y = 0 }).Length());
        Frame best = default;
        foreach (float metres in ShownMetres)
        {
            float angle = AngleFrom(distance, metres), halfWidth = distance * MathF.Tan(float.DegreesToRadians(angle / 2)) * World.Drawing.Width / World.Drawing.Height;
            foreach (float beside in Besides)
            {
                float possible = 1 - (MathF.Abs(beside) * CostOfBeside) - ((ShownMetres[0] - metres) * CostOfLarger);
                if (possible <= most)
                    continue;
                Vector3 aside = side * (beside * halfWidth);
                float clear = CameraRoom.ClearPart(World, place, face + aside, angle), worth = possible - 1 + clear;
                if (worth > most)
                    (best, most) = (new Frame(metres, aside, clear), worth);
            }
        }

        return best.Metres == 0 ? new Frame(ShownMetres[0], default, 0) : best;
    }

    /// <summary>Nothing without the face.</summary>
    float SeenPart(Vector3 place, Vector3 feet)
    {
        int seen = 0, across = 1;
        foreach (float height in Heights)
        {
            if (CameraRoom.Sees(World, place, feet + new Vector3(0, height, 0), Chest))
                seen++;
            else if (height == FaceHeight)
                return 0;
        }

        Vector3 way = feet - place, side = new Vector3(way.Z, 0, -way.X) / Math.Max(0.01f, (way with { Y = 0 }).Length());
        foreach (float aside in Shoulders)
            across += CameraRoom.Sees(World, place, feet + new Vector3(0, Heights[1], 0) + (side * aside), Chest) ? 1 : 0;
        return (float)(seen * across) / (Heights.Length * (1 + Shoulders.Length));
    }

    /// <param name="Metres">Of the killer's height that it shows.</param>
    /// <param name="Aside">From the killer to its middle.</param>
    /// <param name="Clear">The part of it that nothing right before the camera fills.</param>
    readonly record struct Frame(float Metres, Vector3 Aside, float Clear);
}
