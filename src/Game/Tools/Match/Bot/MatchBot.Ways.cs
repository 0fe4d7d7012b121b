using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Match.Spawning;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Tools;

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

    /// <summary>For want of enemies.</summary>
    bool looksInMiddle;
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
        calmFor += seconds;
        if (fleeingFor <= 0)
            ChooseGoal(own);
        Vector3 heading = KeepApart(own, legs.Walk(own.Transform.Position, seconds, task.MustStay));
        input.Jump = legs.WantsJump;
        if (legs.HasArrived && eyes.Enemy != null)
            fleeingFor = 0;   // found out: it has to fight
        hands.LookAt(own, heading == default ? LookAbout(own, seconds) : LookAhead(own, heading), seconds, ref input);
        return heading;
    }

    /// <summary>Players who walk the same way don't walk inside each other: they could, and would see nothing but a neck.</summary>
    Vector3 KeepApart(PlayerController own, Vector3 heading)
    {
        const float armsLength = 1.6f;
        if (heading == default)
            return heading;
        Vector3 way = heading;
        foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
        {
            Vector3 away = BotLegs.Flat(own.Transform.Position - other.Transform.Position);
            float distance = away.Length();
            if (other.Team == own.Team && distance is > 0.01f and < armsLength)
                way += away / distance * (1 - (distance / armsLength)) * 1.5f;
        }

        // Not into a wall.
        return way != heading && legs.HasRoom(own.Transform.Position, Vector3.Normalize(way)) ? way / Math.Max(way.Length(), 1) : heading;
    }

    void ChooseGoal(PlayerController own)
    {
        if (task.FindPlace(own) is { } post)
        {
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

    /// <summary>To where an enemy is expected, if that lies before it, or else along the way.</summary>
    Vector3 LookAhead(PlayerController own, Vector3 heading)
    {
        const float nearestExpected = 3;
        Vector3 point = legs.Ahead + (heading * nearestExpected);
        if (fleeingFor <= 0 && eyes.Clue is { } clue)
        {
            Vector3 way = BotLegs.Flat(clue - own.Transform.Position);
            if (way.Length() > nearestExpected && Vector3.Dot(way, heading) > way.Length() / 2)
                point = clue;
        }

        return point + new Vector3(0, EyeHeight, 0);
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

    /// <summary>Who waits looks to where an enemy was, or where there is something to see: never at a wall.</summary>
    Vector3 LookAbout(PlayerController own, float seconds)
    {
        if (eyes.Clue is { } clue && Vector3.Distance(clue, own.Transform.Position) > 1)
            return clue + new Vector3(0, EyeHeight, 0);
        untilGlance -= seconds;
        if (untilGlance > 0)
            return glance;
        untilGlance = random.Range(1f, 3f);
        if (task.FindView(own) is { } view)
            return glance = view;
        Vector3 from = own.Aim.ShotOrigin;
        float farthest = -1;
        for (int i = 0; i < 4; i++)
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
