using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Match.Spawning;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Bots;

/// <summary>Where a bot goes, hides and looks.</summary>
public sealed partial class MatchBot
{
    const float LongestFlight = 5;

    /// <summary>A hiding place is no farther than this, and no nearer.</summary>
    const float NearestCover = 4;
    const float FarthestCover = 18;

    /// <summary>Then it looks in the level's middle, where everybody passes: few players would hardly ever meet.</summary>
    const float SecondsToMissOthers = 12;

    /// <summary>Nobody waits where the others come back to life.</summary>
    const float MetresFromStart = 9;
    const float EyeHeight = 1.6f;
    const float LookMetres = 15;

    /// <summary>Of so many random ones it looks in the most open.</summary>
    const int Directions = 8;
    const float SecondsToExpect = 0.3f;

    /// <summary>For want of enemies.</summary>
    bool looksInMiddle;

    /// <summary>The mode has told it where to be.</summary>
    bool isOnDuty;
    float untilExpected;
    Vector3? expected;
    float untilLaneIsFree;
    Vector3 stepAside;
    float untilGlance;
    Vector3 glance;

    Vector3 RunAt(Vector3 position, Vector3 enemy, float seconds)
    {
        if (ways.Map.Find(position) is >= 0 and var from && ways.Map.Find(enemy) is >= 0 and var to && from != to && ways.IsStraight(from, to))
            return Vector3.Normalize(BotLegs.Flat(enemy - position));
        legs.GoTo(ways.SpotAt(enemy));
        return legs.Walk(position, seconds);
    }

    /// <summary>On the way to somewhere, or waiting where it must be.</summary>
    Vector3 GoAbout(PlayerController own, float seconds, ref PlayerInput input)
    {
        bool hasFought = calmFor == 0;
        calmFor += seconds;
        if (fleeingFor <= 0)
            ChooseGoal(own, hasFought);
        bool isStartled = fleeingFor <= 0 && eyes.IsStartled(own, CloseMetres);
        Vector3 way = legs.Walk(own.Transform.Position, seconds, task.MustStay || isStartled);
        input.Jump = legs.WantsJump;
        if (legs.HasArrived && eyes.Enemy != null)
            fleeingFor = 0;   // found out: it has to fight
        Vector3 view = task.FindFocus(own, knowsOfEnemy: eyes.Clue != null) ?? (way == default ? LookAbout(own, seconds) : LookAhead(own, way, seconds));
        hands.LookAt(own, view, seconds, ref input);
        return isStartled ? default : KeepApart(own, way);
    }

    /// <summary>
    /// Players who walk the same way don't walk inside each other: they could, and would see nothing but a neck. Whoever is behind lets the
    /// others get ahead, and who has arrived steps aside.
    /// </summary>
    Vector3 KeepApart(PlayerController own, Vector3 heading)
    {
        const float armsLength = 2.5f, sightMetres = 3.2f, nearestNeck = 1.6f, slowest = 0.35f, walking = 1;
        Vector3 way = heading;
        float pace = 1;
        foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
        {
            Vector3 away = BotLegs.Flat(own.Transform.Position - other.Transform.Position);
            float distance = away.Length();
            if (other.Team != own.Team || other.Health < 1)
                continue;
            way += FindWayOutOfView(away, Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(0, other.Aim.Data.BodyAngles.Y)));
            if (distance is <= 0.01f or >= sightMetres)
                continue;
            if (distance < armsLength)
                way += away / distance * (1 - (distance / armsLength)) * 2.5f;
            bool leads = heading != default && Vector3.Dot(-away, heading) > distance * 0.8f && Vector3.Dot(other.Movement.Data.Velocity, heading) > walking;
            if (leads)
                pace = Math.Min(pace, Math.Clamp((distance - nearestNeck) / (sightMetres - nearestNeck), slowest, 1));
        }

        // Not into a wall.
        bool hasRoom = way != heading && way != default && legs.HasRoom(own.Transform.Position, Vector3.Normalize(way));
        return (hasRoom ? way / Math.Max(way.Length(), 1) : heading) * pace;
    }

    /// <summary>
    /// Away from a friend who stands so near that arms and guns go through each other, even while it fires: two who fight there look like one.
    /// </summary>
    /// <param name="heading">Where it wants to go.</param>
    /// <returns>Null if it stands free, or has no room.</returns>
    Vector3? LeaveFriend(PlayerController own, Vector3 heading)
    {
        const float width = 1.4f, height = 1.8f;
        Vector3 place = own.Transform.Position, way = default;
        foreach (PlayerController friend in PlayerManager.Instance.RemotePlayers)
        {
            Vector3 away = place - friend.Transform.Position;
            float distance = BotLegs.Flat(away).Length();
            if (friend.Team != own.Team || friend.Health < 1 || distance >= width || MathF.Abs(away.Y) > height)
                continue;
            way += BotLegs.Flat(away) / Math.Max(distance, 0.01f);
        }

        if (way.LengthSquared() < 0.01f)
            return null;
        way = Vector3.Normalize(way);
        var side = new Vector3(way.Z, 0, -way.X);
        if (eyes.Enemy == null && Vector3.Dot(way, heading) < 0)
        {
            Vector3 past = FindWayPast(heading, side);
            return legs.HasRoom(place, Vector3.Normalize(past)) ? past : null;   // or through them, where it is narrow
        }

        return legs.HasRoom(place, way) ? way : legs.HasRoom(place, side) ? side : legs.HasRoom(place, -side) ? -side : null;
    }

    /// <summary>
    /// Several who fight the same enemy stand beside each other, not one before the other: whoever is behind sees nothing but a neck. So a bot
    /// takes a step aside, even while it fires, until all have their own lane to the enemy.
    /// </summary>
    /// <returns>Null with nobody before it or behind it, or without room.</returns>
    Vector3? LeaveLane(PlayerController own, PlayerController enemy, float seconds)
    {
        const float secondsOfStep = 0.3f;
        Vector3 place = own.Transform.Position;
        untilLaneIsFree -= seconds;
        if (untilLaneIsFree > 0)
            return legs.HasRoom(place, stepAside) ? stepAside : null;
        foreach (PlayerController friend in PlayerManager.Instance.RemotePlayers)
        {
            if (friend.Team != own.Team || friend.Health < 1 || FindStepAside(place, friend.Transform.Position, enemy.Transform.Position) is not { } step)
                continue;
            stepAside = legs.HasRoom(place, step) ? step : -step;
            untilLaneIsFree = secondsOfStep;
            return legs.HasRoom(place, stepAside) ? stepAside : null;
        }

        return null;
    }

    /// <summary>
    /// For whoever meets a friend on their way: two who stepped back from each other in a narrow passage came again and again, and never got through.
    /// </summary>
    /// <param name="side">To the right of the way from the friend, so that two go to different sides.</param>
    internal static Vector3 FindWayPast(Vector3 heading, Vector3 side) =>
        Vector3.Normalize(Vector3.Normalize(heading) + (Vector3.Dot(side, heading) < 0 ? -side : side)) * heading.Length();

    /// <summary>Whoever stands or walks right before a friend's muzzle goes aside: all that the friend saw was a back.</summary>
    /// <param name="place">From the friend.</param>
    /// <param name="view">Where the friend looks, of length 1.</param>
    /// <returns>The longer, the more they are in the way.</returns>
    internal static Vector3 FindWayOutOfView(Vector3 place, Vector3 view)
    {
        const float farthest = 6, width = 0.9f, haste = 0.9f;
        float ahead = Vector3.Dot(place, view);
        Vector3 right = new(view.Z, 0, -view.X);
        float aside = Vector3.Dot(place, right);
        return ahead is <= 0 or > farthest || MathF.Abs(aside) > width ? default : right * ((aside < 0 ? -haste : haste) * (1 - (MathF.Abs(aside) / width)));
    }

    /// <summary>Out of a friend's way to an enemy, or past a friend who stands in one's own. Two who do so go to different sides.</summary>
    /// <returns>Null if both have a lane.</returns>
    internal static Vector3? FindStepAside(Vector3 own, Vector3 friend, Vector3 enemy)
    {
        const float width = 0.9f, farthest = 12;
        Vector3 toFriend = BotLegs.Flat(friend - own), toEnemy = BotLegs.Flat(enemy - own);
        bool isBehind = Vector3.Dot(toFriend, toEnemy) > 0;
        Vector3 lane = isBehind ? toEnemy : toEnemy - toFriend;   // of the one who is behind
        if (toFriend.Length() > farthest || lane.Length() < CloseMetres || (isBehind && toFriend.Length() > toEnemy.Length()))
            return null;
        Vector3 right = Vector3.Normalize(new Vector3(lane.Z, 0, -lane.X));
        float aside = -Vector3.Dot(toFriend, right);
        return MathF.Abs(aside) > width ? null : aside < 0 || (aside == 0 && isBehind) ? -right : right;
    }

    /// <param name="hasFought">Until now. The fight may have led it away from where it had arrived.</param>
    void ChooseGoal(PlayerController own, bool hasFought)
    {
        isOnDuty = false;
        if (task.FindPlace(own) is { } post)
        {
            isOnDuty = true;
            if (hasFought && legs.HasArrived)
                legs.Stop();
            legs.GoTo(ways.Map.Nearest(post));
        }
        else if (eyes.Clue is { } clue)
        {
            legs.GoTo(ways.SpotAt(clue));
            if (legs.HasArrived)
                eyes.GiveUp();
        }
        else
        {
            bool missesOthers = calmFor > SecondsToMissOthers;
            if (legs.HasArrived || (missesOthers && !looksInMiddle))
                legs.GoTo(missesOthers ? ways.MiddleSpots[random.Range(0, ways.MiddleSpots.Length)] : ChooseSpot(own));
            looksInMiddle = missesOthers;
        }
    }

    /// <summary>To where an enemy will show up, if that lies before it, or else along the way.</summary>
    Vector3 LookAhead(PlayerController own, Vector3 heading, float seconds)
    {
        const float nearestExpected = 3;
        Vector3 point = legs.Ahead + (heading * nearestExpected);
        if (fleeingFor <= 0 && FindExpected(own, seconds) is { } expected)
        {
            Vector3 way = BotLegs.Flat(expected - own.Transform.Position);
            if (way.Length() > nearestExpected && Vector3.Dot(way, heading) > way.Length() / 2)
                point = expected;
        }

        return point + new Vector3(0, EyeHeight, 0);
    }

    /// <summary>Where the enemy of whom it knows is in sight again, if they come: nobody looks at the wall behind which somebody is.</summary>
    Vector3? FindExpected(PlayerController own, float seconds)
    {
        untilExpected -= seconds;
        if (untilExpected > 0)
            return expected;
        untilExpected = SecondsToExpect;
        Vector3 position = own.Transform.Position;
        expected = eyes.Clue switch
        {
            { } clue when Vector3.Distance(clue, position) < 1 => null,
            { } clue when LevelWays.IsInSight(position, clue) => clue,
            { } clue => ways.FindView(position, ways.Map.Places[ways.SpotAt(clue)]),
            null => null,
        };
        return expected;
    }

    /// <summary>Anywhere but at the other side's start.</summary>
    int ChooseSpot(PlayerController own)
    {
        int spot = ways.Spots[random.Range(0, ways.Spots.Length)];
        foreach (SpawnZone zone in World.FindComponents<SpawnZone>())
        {
            if (zone.Team != own.Team && Vector3.Distance(zone.Transform.Position, ways.Map.Places[spot]) < MetresFromStart)
                return ways.SpotAt(own.Transform.Position);
        }

        return spot;
    }

    /// <summary>Runs to the nearest place that the enemy doesn't see, if there is one.</summary>
    bool TryFlee(PlayerController own, PlayerController enemy)
    {
        mayFlee = false;
        Vector3 position = own.Transform.Position;
        Vector3 enemyEyes = enemy.Transform.Position + new Vector3(0, EyeHeight, 0);
        int cover = -1;
        float nearest = FarthestCover;
        foreach (int spot in ways.Spots)
        {
            Vector3 place = ways.Map.Places[spot];
            float distance = Vector3.Distance(place, position);
            bool isTowardsEnemy = Vector3.Distance(place, enemy.Transform.Position) < distance;
            if (distance < NearestCover || distance >= nearest || isTowardsEnemy)
                continue;
            if (!World.Physics.CastLine(enemyEyes, place + new Vector3(0, EyeHeight, 0), out _, (int)Layers.BulletMask))
                continue;
            nearest = distance;
            cover = spot;
        }

        if (cover < 0)
            return false;
        fleeingFor = LongestFlight;
        legs.GoTo(cover);
        return true;
    }

    /// <summary>Who waits looks to where an enemy will come from, or where there is something to see: never at a wall.</summary>
    Vector3 LookAbout(PlayerController own, float seconds)
    {
        if (FindExpected(own, seconds) is { } enemy)
            return enemy + new Vector3(0, EyeHeight, 0);
        untilGlance -= seconds;
        if (untilGlance > 0)
            return glance;
        untilGlance = random.Range(1f, 3f);
        if (task.FindView(own) is { } view)
            return glance = view + new Vector3(0, EyeHeight, 0);
        Vector3 from = own.Aim.ShotOrigin;
        float farthest = -1;
        for (int i = 0; i < Directions; i++)
        {
            Vector3 direction = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(0, random.Range(0f, 360f)));
            float free = World.Physics.CastRay(from, direction, LookMetres, out RayHit hit, (int)Layers.BulletMask) ? hit.Distance : LookMetres;
            if (free <= farthest)
                continue;
            farthest = free;
            glance = from + (direction * LookMetres);
        }

        return glance;
    }
}
