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
    const float SecondsToMissOthers = 8;

    /// <summary>Nobody waits where the others come back to life.</summary>
    const float MetresFromStart = 9;
    const float EyeHeight = 1.6f;
    const float LookMetres = 15;

    /// <summary>Of so many random ones it looks in the most open.</summary>
    const int Directions = 8;
    const float SecondsToExpect = 0.3f;

    /// <summary>Whoever has to wait for a round looks at friends, and else along their way: nobody studies a wall there.</summary>
    const float LooksAtFriend = 0.5f;

    /// <summary>A wall so near before it is all that one sees, and one so near beside its view fills half of the picture, in metres. Instead it looks past it.</summary>
    const float NearestWall = 5, NearestBeside = 1.8f, SecondsBetweenWallTests = 0.15f;

    /// <summary>Until one sees what one turns to.</summary>
    const float SecondsToTurn = 0.3f;

    /// <summary>
    /// Of a view that is worth 1 if nothing ends it: what is left of it with a wall in one half, what it costs to turn there by a degree, and how much better
    /// another one must be than that which it has chosen.
    /// </summary>
    const float HalfPictureIsWorth = 0.5f, CostOfDegree = 0.004f, WorthTurning = 0.1f;

    /// <summary>From the middle of the picture to that of its halves, in degrees.</summary>
    const float HalfPicture = 22;

    /// <summary>So far from where an enemy was they are still looked for, and so far around them friends do it already. In metres.</summary>
    const float FarthestSearch = 11, SearchedAround = 7;

    /// <summary>
    /// Behind a corner nobody is found, nor helped, and where one stands one has looked already: who heard friends fight round the corner stood there until
    /// they were dead. As metres.
    /// </summary>
    const float OfCorner = 6, OfOwnPlace = 12, OwnPlace = 3;

    /// <summary>In degrees: where whoever walks, or waits, looks in place of a wall.</summary>
    static ReadOnlySpan<float> Ahead => [0, 20, -20, 40, -40, 65, -65, 95, -95];

    static ReadOnlySpan<float> AllRound => [0, 25, -25, 50, -50, 80, -80, 110, -110, 145, -145, 180];

    /// <summary>For want of enemies.</summary>
    bool looksInMiddle;

    /// <summary>The mode has told it where to be.</summary>
    bool isOnDuty;

    /// <summary>The spot at which an enemy is looked for, and where the bot goes for that.</summary>
    int searched = -1, search;
    float untilExpected;
    Vector3? expected;
    float untilWallTest;

    /// <summary>The direction in which it looks in place of a wall.</summary>
    Vector3? open;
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
        if (legs.HasArrived)
            fleeingFor = Math.Min(fleeingFor, SecondsInCover);
        if (fleeingFor <= 0)
            ChooseGoal(own, hasFought);
        bool isStartled = fleeingFor <= 0 && eyes.IsStartled(own, CloseMetres), aims = WatchesThroughScope(own, seconds);
        bool waits = isStartled || aims || (fleeingFor <= 0 && !task.MustFight && IsLoadingBehindCorner(own));
        bool isReady = task.MustStay ? task.IsAboutToGo : untilFirstStep > 0;
        Vector3 way = legs.Walk(own.Transform.Position, seconds, task.MustStay || waits || isReady || steps.IsHeldUp);
        if (untilFirstStep > 0 && !task.MustStay && (untilFirstStep -= seconds) <= 0)
            legs.Lane = FindLane(own, way) ?? legs.Lane;
        input.Jump = legs.WantsJump;
        bool stands = way == default || waits || (task.MustStay && !isReady);
        Vector3 view = task.FindFocus(own, knowsOfEnemy: eyes.Clue != null) ?? LookPastWalls(own, stands ? LookAbout(own, way, seconds) : LookAhead(own, way, seconds), stands, seconds);
        hands.LookAt(own, eyes.Fallen ?? eyes.Surprise ?? view, eyes.IsAlarmed, aims, seconds, ref input);
        return waits || isReady ? default : way;
    }

    /// <summary>Those who begin side by side stay so: who had the lane of somebody on their other side ran through them.</summary>
    /// <returns>Null if nobody is near.</returns>
    static int? FindLane(PlayerController own, Vector3 way)
    {
        const float near = 10;
        int? lane = null;
        foreach (PlayerController friend in PlayerManager.Instance.RemotePlayers)
        {
            Vector3 there = friend.Transform.Position - own.Transform.Position;
            if (friend.Team == own.Team && friend.Health > 0 && there.Length() < near)
                lane = (lane ?? 0) + (Vector3.Dot(there, new Vector3(way.Z, 0, -way.X)) < 0 ? 1 : -1);
        }

        return lane / 2;
    }

    /// <param name="hasFought">Until now. The fight may have led it away from where it had arrived.</param>
    void ChooseGoal(PlayerController own, bool hasFought)
    {
        isOnDuty = false;
        if (eyes.Clue == null)
            searched = -1;
        if (task.FindPlace(own) is { } post)
        {
            isOnDuty = true;
            if (hasFought && legs.HasArrived)
                legs.Stop();
            legs.GoTo(ways.Map.Nearest(post));
        }
        else if (eyes.Clue is { } clue)
        {
            legs.GoTo(FindSearch(own, ways.SpotAt(clue)));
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

    /// <summary>Where it looks for an enemy: not where a friend does already, but around there. So friends come from several sides, and not in a row.</summary>
    /// <param name="spot">Where the enemy was.</param>
    int FindSearch(PlayerController own, int spot)
    {
        if (spot == searched)
            return search;
        searched = spot;
        Vector3 wanted = ways.Map.Places[spot];
        float least = float.MaxValue;
        foreach (int other in ways.Spots)
        {
            Vector3 place = ways.Map.Places[other];
            float cost = Vector3.Distance(place, wanted);
            if (cost > FarthestSearch)
                continue;
            cost += LevelWays.IsInSight(place, wanted) ? 0 : OfCorner;
            cost += Vector3.Distance(own.Transform.Position, place) < OwnPlace ? OfOwnPlace : 0;
            foreach (PlayerController friend in PlayerManager.Instance.RemotePlayers)
            {
                bool isThere = friend.Team == own.Team && friend.Health > 0
                    && Vector3.Distance(friend.Transform.Position, place) < Math.Min(SearchedAround, Vector3.Distance(own.Transform.Position, place));
                cost += isThere ? SearchedAround : 0;
            }

            if (cost < least)
                (search, least) = (other, cost);
        }

        return search;
    }

    /// <summary>To where an enemy will show up, if that lies before it or has just mattered, or else along the way. Whoever runs to cover looks back: they died with their eyes on a wall.</summary>
    Vector3 LookAhead(PlayerController own, Vector3 heading, float seconds)
    {
        const float nearestExpected = 3;
        Vector3 point = Vector3.Distance(legs.Outlook, own.Transform.Position) > nearestExpected ? legs.Outlook : own.Transform.Position + (heading * LookMetres);
        if (FindExpected(own, seconds) is { } expected)
        {
            Vector3 way = BotLegs.Flat(expected - own.Transform.Position);
            if (way.Length() > nearestExpected && (eyes.IsAlert || Vector3.Dot(way, heading) > way.Length() / 2))
                point = expected;
        }

        return point + new Vector3(0, EyeHeight, 0);
    }

    /// <summary>
    /// To the side on which it sees farther, if a wall fills the picture or half of it. It looks with the eyes of the place where it will be once it has
    /// turned: whoever began to turn at the corner ran on with the wall before them.
    /// </summary>
    /// <param name="waits">Whoever walks doesn't look back.</param>
    Vector3 LookPastWalls(PlayerController own, Vector3 view, bool waits, float seconds)
    {
        Vector3 eye = own.Aim.ShotOrigin, way = BotLegs.Flat(view - eye);
        untilWallTest -= seconds;
        if (untilWallTest > 0 || way == default)
            return open is { } chosen ? eye + chosen : view;
        way = Vector3.Normalize(way) * LookMetres;
        untilWallTest = SecondsBetweenWallTests;
        Vector3 next = waits ? eye : legs.FindNext(own.Transform.Position, own.Movement.Data.HorizontalSpeed * SecondsToTurn) + new Vector3(0, EyeHeight, 0);
        if (FreeMetres(way) >= NearestWall && IsOpen(way))
        {
            open = null;
            return view;
        }

        float most = open is { } last ? Weigh(last) + WorthTurning : 0;
        foreach (float turn in waits ? AllRound : Ahead)
        {
            Vector3 direction = Vector3.Transform(way, Rotations.FromAngles(0, turn));
            float worth = Weigh(direction);
            if (worth > most)
                (most, open) = (worth, direction);
        }

        return open is { } found ? eye + found : view;

        float Weigh(Vector3 direction)
        {
            float free = FreeMetres(direction), turn = MathF.Abs(VectorMath.SignedAngle(way, direction, Vector3.UnitY));
            return (free / (free + NearestWall) * (IsOpen(direction) ? 1 : HalfPictureIsWorth)) - (turn * (waits ? CostOfDegree / 2 : CostOfDegree));
        }

        // Neither half of the picture is a wall.
        bool IsOpen(Vector3 direction) =>
            FreeMetres(Vector3.Transform(direction, Rotations.FromAngles(0, HalfPicture))) >= NearestBeside
            && FreeMetres(Vector3.Transform(direction, Rotations.FromAngles(0, -HalfPicture))) >= NearestBeside;

        float FreeMetres(Vector3 direction) =>
            World.Physics.CastRay(next, Vector3.Normalize(direction), LookMetres, out RayHit wall, (int)Layers.BulletMask) ? wall.Distance : LookMetres;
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

    /// <summary>Of some places, the one that is farthest from friends and from their way: many who went the same one saw each other's necks.</summary>
    int ChooseSpot(PlayerController own)
    {
        const int choices = 3;
        const float secondsAhead = 2;
        int best = ways.SpotAt(own.Transform.Position);
        float most = -1;
        for (int i = 0; i < choices; i++)
        {
            int spot = ways.Spots[random.Range(0, ways.Spots.Length)];
            Vector3 place = ways.Map.Places[spot];
            float free = float.MaxValue;
            foreach (PlayerController friend in PlayerManager.Instance.RemotePlayers)
            {
                if (friend.Team == own.Team && friend.Health > 0)
                    free = Math.Min(free, Vector3.Distance(friend.Transform.Position + (friend.Movement.Data.Velocity * secondsAhead), place));
            }

            if (free > most && !IsEnemiesStart(own, place))
                (best, most) = (spot, free);
        }

        return best;
    }

    bool IsEnemiesStart(PlayerController own, Vector3 place)
    {
        foreach (SpawnZone zone in World.FindComponents<SpawnZone>())
        {
            if (zone.Team != own.Team && Vector3.Distance(zone.Transform.Position, place) < MetresFromStart)
                return true;
        }

        return false;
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

    /// <summary>Before a round begins, everybody stands beside each other.</summary>
    Vector3? FindFriend(PlayerController own)
    {
        Vector3? found = null;
        int count = 0;
        foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
        {
            if (other.Team == own.Team && other.Health > 0 && LevelWays.IsInSight(own.Transform.Position, other.Transform.Position) && random.Range(0, ++count) == 0)
                found = other.Transform.Position;
        }

        return found;
    }

    /// <summary>Who waits looks to where an enemy will come from, or where there is something to see: never at a wall.</summary>
    /// <param name="way">On which it will go as soon as it may, if any.</param>
    Vector3 LookAbout(PlayerController own, Vector3 way, float seconds)
    {
        if (FindExpected(own, seconds) is { } enemy)
            return enemy + new Vector3(0, EyeHeight, 0);
        untilGlance -= seconds;
        if (untilGlance > 0)
            return glance;
        untilGlance = random.Range(1f, 2.4f);
        if (task.MustStay && way != default)
            return glance = random.Chance(LooksAtFriend) && FindFriend(own) is { } friend ? friend + new Vector3(0, EyeHeight, 0) : LookAhead(own, way, seconds);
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
