using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Bots;

/// <summary>Walks a bot to places, round corners as people go, and away from whatever it got stuck at.</summary>
sealed class BotLegs(LevelWays ways, WorldRandom random)
{
    const float SecondsBetweenLooks = 0.1f;
    const float SecondsBetweenOutlooks = 0.25f;
    const float ReachedMetres = 0.7f;
    const float SecondsBetweenTests = 0.4f;

    /// <summary>Who comes less far between two tests has run against something.</summary>
    const float LeastProgress = 0.3f;
    const float SidestepSeconds = 0.4f;
    const int MostSidesteps = 3;

    /// <summary>Between the lanes of a way, in metres: those who go the same one don't walk in a row.</summary>
    const float BetweenLanes = 1.1f;

    int[] steps = [];
    int goal = -1;
    Vector3 ahead;
    float untilOutlook;
    Vector3 testedPlace;
    Vector3 sidestep;
    float untilLook;
    float untilTest;
    float sidestepFor;
    int sidesteps;

    /// <summary>Nowhere to go: at the goal, or there is no way to it.</summary>
    public bool HasArrived { get; private set; } = true;

    /// <summary>The farthest place of the way that is in sight. On the ground.</summary>
    public Vector3 Outlook { get; private set; }

    /// <summary>Of the way: 0 is its middle, 1 the next one to the right. Everybody in a side has another one.</summary>
    public int Lane { get; set; }

    /// <summary>Something stands in the way that a jump may clear.</summary>
    public bool WantsJump { get; private set; }

    public void Stop()
    {
        goal = -1;
        HasArrived = true;
        sidestepFor = 0;
        sidesteps = 0;
    }

    /// <param name="place">On the map. The way to the same place again goes on as it was.</param>
    public void GoTo(int place)
    {
        if (place == goal)
            return;
        Stop();
        goal = place;
        steps = ways.StepsTo(place);
        HasArrived = false;
        untilLook = untilOutlook = 0;
        untilTest = SecondsBetweenTests;
        testedPlace = new Vector3(float.MaxValue);
    }

    /// <param name="mustStay">Nobody can walk yet, so that isn't for want of a way.</param>
    /// <returns>The direction in which to walk, of length 1, or none.</returns>
    public Vector3 Walk(Vector3 position, float seconds, bool mustStay = false)
    {
        WantsJump = false;
        if (HasArrived)
            return default;
        untilLook -= seconds;
        if (untilLook <= 0)
        {
            untilLook = SecondsBetweenLooks;
            FindAhead(position);
        }

        untilOutlook -= seconds;
        if (untilOutlook <= 0 && !HasArrived)
        {
            untilOutlook = SecondsBetweenOutlooks;
            Outlook = ways.FindOutlook(ways.Map.Nearest(position), steps);
        }

        Vector3 way = Flat(ahead - position);
        if (HasArrived || way == default)
            return default;
        if (!mustStay)
            TestProgress(position, Vector3.Normalize(way), seconds);
        sidestepFor -= seconds;
        return sidestepFor > 0 ? sidestep : Vector3.Normalize(way);
    }

    /// <summary>The place on its way that is so far ahead, or the goal.</summary>
    public Vector3 FindNext(Vector3 position, float metres)
    {
        int place = ways.Map.Nearest(position);
        for (float walked = 0; walked < metres && steps.Length > 0 && steps[place] >= 0; walked += WalkMap.CellSize)
            place = steps[place];
        return ways.Map.Places[place];
    }

    /// <summary>Whether a step in a direction ends on the ground, and not at a wall.</summary>
    public bool HasRoom(Vector3 position, Vector3 direction) =>
        ways.Map.Find(position) is >= 0 and var from && ways.Map.Find(position + (direction * 2 * WalkMap.CellSize)) is >= 0 and var to && ways.IsStraight(from, to);

    public static Vector3 Flat(Vector3 vector) => vector with { Y = 0 };

    void FindAhead(Vector3 position)
    {
        int place = ways.Map.Nearest(position);
        if (steps[place] >= 0)
            ahead = FindLane(place, ways.LookAhead(place, steps));
        else if (place == goal && Flat(ways.Map.Places[place] - position).Length() > ReachedMetres)
            ahead = ways.Map.Places[place];
        else
            HasArrived = true;
    }

    /// <summary>Beside the next corner, if one gets there straight on, too.</summary>
    Vector3 FindLane(int place, int next)
    {
        Vector3 corner = ways.Map.Places[next];
        Vector3 way = Flat(corner - ways.Map.Places[place]);
        if (next == goal || way.Length() < BetweenLanes)
            return corner;
        Vector3 aside = new Vector3(way.Z, 0, -way.X) / way.Length() * (Lane * BetweenLanes);
        foreach (float share in (ReadOnlySpan<float>)[1, 0.75f, 0.5f, 0.25f])
        {
            if (ways.Map.Find(corner + (aside * share)) is >= 0 and var found && ways.HasRoomToPass(found, next) && ways.IsStraight(place, found))
                return corner + (aside * share);
        }

        return corner;
    }

    void TestProgress(Vector3 position, Vector3 direction, float seconds)
    {
        untilTest -= seconds;
        if (untilTest > 0)
            return;
        untilTest = SecondsBetweenTests;
        bool isStuck = Flat(position - testedPlace).Length() < LeastProgress;
        testedPlace = position;
        if (!isStuck)
        {
            sidesteps = 0;
            return;
        }

        if (++sidesteps > MostSidesteps)
        {
            Stop();
            return;
        }

        // To one side and a little back, with a jump at the second time.
        Vector3 side = new(direction.Z, 0, -direction.X);
        sidestep = Vector3.Normalize((side * (random.Chance(0.5f) ? 1 : -1)) - (direction * 0.4f));
        sidestepFor = SidestepSeconds;
        WantsJump = sidesteps > 1;
    }
}
