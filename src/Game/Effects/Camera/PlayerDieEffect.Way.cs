using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Effects;

/// <summary>Where the camera goes: back from the killer, or aside if there is a wall or a player.</summary>
public sealed partial class PlayerDieEffect
{
    /// <summary>Metres by which it comes nearer until it sees the body.</summary>
    const float Step = 0.3f;

    /// <summary>The hip of somebody who stands comes down by so many metres, while the camera rises above it.</summary>
    const float Fall = 0.6f;

    /// <summary>Shots throw a body so far away from the killer, in metres, if there is room.</summary>
    const float Slide = 0.7f;

    /// <summary>The hip of somebody who has slid against a wall is so far from it, in metres.</summary>
    const float BesideWall = 0.3f;

    /// <summary>The camera goes farther aside only if it gains so many metres there.</summary>
    const float WorthTurning = 0.5f;

    /// <summary>To see past a player who stands before the body is worth so many metres, and to see both of its ends half as much.</summary>
    const float WorthSeeing = 1.2f;

    /// <summary>To see the killer is worth more than any room, in metres: it is they whom one looks for.</summary>
    const float WorthKiller = 4;

    /// <summary>From the hip to the knees, or to the head of somebody whom a shot throws on their back, in metres.</summary>
    const float HalfBody = 0.5f;

    /// <summary>To both sides, as the killer sees it, in degrees. From right behind, whoever falls would hide the killer.</summary>
    static ReadOnlySpan<float> Turns => [20, -20, 0, 60, -60, 80, -80, 100, -100];

    static Vector3 Aside(Vector3 way, float turn) => Vector3.Transform(way, Rotations.FromAngles(0, turn));

    /// <summary>Who stood with their back to a wall is better seen from the side, and so is whoever has somebody behind them.</summary>
    /// <param name="killer">Their face.</param>
    /// <param name="best">One of <see cref="Turns"/>.</param>
    /// <param name="farthest">So far the camera can go back all the time, since it must not leap.</param>
    void FindWay(Vector3 hip, Vector3 away, Vector3 killer, out float best, out float farthest)
    {
        Vector3 fallen = Move(hip, away, Slide + BesideWall) - (away * BesideWall) - new Vector3(0, Fall, 0);
        Vector3 lowest = Move(hip, Vector3.UnitY, parameters.Height.Evaluate(0));
        Vector3 highest = Move(fallen, Vector3.UnitY, parameters.Height.Evaluate(1));
        float most = float.MinValue, length = parameters.Distance.Evaluate(1);
        best = farthest = 0;
        foreach (float turn in Turns)
        {
            float least = Math.Max(0, most + WorthTurning);
            if (least > length)
                break;   // nothing is worth turning farther
            Vector3 way = Aside(away, turn);
            if (RoomFrom(hip, lowest, way, length, least) is not { } first || RoomFrom(fallen, highest, way, first, least) is not { } room)
                continue;
            float? roomForBoth = RoomFrom(fallen, highest, way, room, least, killer);
            room = roomForBoth ?? room;
            Vector3 eye = highest + (way * room);
            float worth = room;
            if (roomForBoth == null || MathF.Abs(VectorMath.SignedAngle(-way, (killer - eye) with { Y = 0 }, Vector3.UnitY)) > MostBeside + EdgeOfPicture)
                worth -= WorthKiller;
            else if (!CameraRoom.Sees(World, lowest + (way * Math.Min(room, parameters.Distance.Evaluate(0))), killer, Chest))
                worth -= WorthKiller / 2;   // they come into the picture late
            if (CameraRoom.IsPlayerBetween(World, fallen, eye))
                worth -= WorthSeeing;
            if (!CameraRoom.Sees(World, eye, fallen + (away * HalfBody), 0) || !CameraRoom.Sees(World, eye, fallen - (away * HalfBody), 0))
                worth -= WorthSeeing / 2;
            if (worth >= most + WorthTurning)
                (best, farthest, most) = (turn, room, worth);
        }
    }

    /// <summary>How far the camera can go from above a body and still see it, and the killer if given; null if it doesn't, or not from as far as the least.</summary>
    float? RoomFrom(Vector3 body, Vector3 above, Vector3 way, float length, float least = 0, Vector3? killer = null)
    {
        for (float room = CameraRoom.FreeWay(World, above, way, length); room >= least; room = room > 0 ? Math.Max(0, room - Step) : -1)
        {
            Vector3 eye = above + (way * room);
            if ((killer is not { } face || CameraRoom.Sees(World, eye, face, Chest)) && CameraRoom.Sees(World, eye, body, Chest))
                return room;
        }

        return null;
    }
}
