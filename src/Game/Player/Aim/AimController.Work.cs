using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>
/// Who works on something at their feet kneels down before it, bows over it and turns to it, so that it fills the middle of the picture from
/// wherever it was in reach. From there, the player may look about.
/// </summary>
public sealed partial class AimController
{
    /// <summary>Of the eyes from the work, up and towards the player. Metres, as the next ones.</summary>
    const float AboveWork = 0.50f, BeforeWork = 0.42f;

    /// <summary>How far the eyes can be from above the feet, and how near to a wall.</summary>
    const float LongestBow = 0.75f, WallDistance = 0.15f;

    /// <summary>From so far away, the work is seen as large as it should be. Farther off, the view narrows.</summary>
    const float SeenFrom = 0.52f;

    const float SecondsToKneel = 0.25f;

    /// <summary>How quickly the view turns meanwhile: the part of the way that it makes good in a second.</summary>
    const float TurnRate = 14, SecondsToTurn = 0.4f;

    /// <summary>Degrees between the view and the work up to which the player looks at it, and from which on they look about.</summary>
    const float LooksAtIt = 10, LooksAbout = 32;

    Vector3? work;
    Vector3 workPlace;
    Vector3 bowed;
    float secondsToTurn;
    float kneeling;

    /// <summary>What lies before the hands, wherever the player looks. Null for who has stood up again.</summary>
    public Vector3? Work => kneeling > 0 ? workPlace : null;

    /// <summary>How far somebody has bowed over their work, from 0 to 1.</summary>
    public float WorkShare => kneeling * kneeling * (3 - (2 * kneeling));

    /// <summary>How many times larger than usual whoever looks at the work sees it by now.</summary>
    public float FullWorkZoom => Work is { } thing ? float.Lerp(1, Math.Max(1, Vector3.Distance(thing, bowed) / SeenFrom), WorkShare) : 1;

    /// <summary>The same for where the player looks. Who looks about sees as much as ever.</summary>
    public float WorkZoom
    {
        get
        {
            float looks = 1 - Math.Clamp((DegreesFromWork() - LooksAtIt) / (LooksAbout - LooksAtIt), 0, 1);
            return float.Lerp(1, FullWorkZoom, looks * looks * (3 - (2 * looks)));
        }
    }

    /// <param name="thing">Null when the work is over.</param>
    public void WorkOn(Vector3? thing)
    {
        bool looksUp = thing == null && work != null && DegreesFromWork() < LooksAtIt;
        work = thing;
        secondsToTurn = thing != null || looksUp ? SecondsToTurn : 0;
        bodyAnim.SetKneeling(thing != null);
        if (thing is not { } place)
            return;
        workPlace = place;
        bowed = FindPlaceOver(place);
    }

    /// <summary>180 without any.</summary>
    float DegreesFromWork() =>
        Work is { } thing ? float.RadiansToDegrees(MathF.Acos(Math.Clamp(Vector3.Dot(Vector3.Normalize(thing - AimPivot.Position), AimPivot.Forward), -1, 1))) : 180;

    /// <summary>Whoever stands up from it looks up again, too.</summary>
    void TurnToWork(ref float yaw, ref float elevation, float seconds)
    {
        if (secondsToTurn <= 0)
            return;
        secondsToTurn -= seconds;
        float part = 1 - MathF.Exp(-TurnRate * seconds);
        if (work is not { } thing)
        {
            elevation = float.Lerp(elevation, Math.Max(elevation, 0), part);
            return;
        }

        Vector3 way = thing - bowed;
        float level = (way with { Y = 0 }).Length();
        elevation = Math.Clamp(float.Lerp(elevation, float.RadiansToDegrees(MathF.Atan2(way.Y, level)), part), Parameters.MinElevation, Parameters.MaxElevation);
        yaw = Rotations.WrapDegrees(yaw + (VectorMath.DeltaAngle(float.RadiansToDegrees(MathF.Atan2(way.X, way.Z)), yaw) * part));
    }

    /// <summary>Over the near side of the work, as far as somebody on a knee can lean, and on this side of any wall.</summary>
    Vector3 FindPlaceOver(Vector3 thing)
    {
        Vector3 feet = Transform.Position, way = (thing - feet) with { Y = 0 };
        Vector3 ahead = way.Length() > 0.1f ? Vector3.Normalize(way) : Transform.Forward;
        float reach = Math.Clamp(way.Length() - BeforeWork, -LongestBow, LongestBow);
        float height = Math.Clamp(thing.Y + AboveWork, feet.Y + AboveWork, feet.Y + Parameters.StandCameraPosition.Y);
        Vector3 over = feet with { Y = height }, place = over + (ahead * reach);
        Vector3 beyond = place + (ahead * MathF.CopySign(WallDistance, reach));
        return World.Physics.CastLine(over, beyond, out RayHit wall, (int)Layers.SolidMask)
            ? Vector3.Lerp(over, place, Math.Max(0, Vector3.Distance(over, wall.Point) - WallDistance) / Math.Max(0.01f, MathF.Abs(reach)))
            : place;
    }

    /// <returns>How far the eyes are from where they would be, as the player's object sees it.</returns>
    Vector3 Kneel(float seconds)
    {
        FollowKnee(seconds);
        return kneeling > 0 ? (Transform.InversePoint(bowed) - EyePlace) * WorkShare : default;
    }

    void FollowKnee(float seconds) => kneeling = Math.Clamp(kneeling + (seconds / SecondsToKneel * (work == null ? -1 : 1)), 0, 1);
}
