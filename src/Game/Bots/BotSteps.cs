using System.Numerics;
using System.Runtime.InteropServices;
using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Bots;

/// <summary>
/// Finds a bot's next step among its friends, as good players take it: they keep apart, pass before nobody's muzzle, go round others instead of
/// through them, and aside when somebody stands between them and their enemy. Each direction is weighed, since two rules that each push somewhere
/// end in a corner.
/// </summary>
/// <param name="hasRoom">Whether a step from a place in a direction ends on the ground, and not at a wall.</param>
sealed class BotSteps(Func<Vector3, Vector3, bool> hasRoom)
{
    /// <summary>Where all are so much later is what counts.</summary>
    const float SecondsAhead = 0.4f;
    const float WalkingSpeed = 4.6f;

    /// <summary>Between two friends, in metres.</summary>
    const float Apart = 2.4f;

    /// <summary>Who comes so near to another on the way goes through their arms, in metres.</summary>
    const float ArmsLength = 1.1f;

    /// <summary>
    /// What lies within 6 degrees of the aim is the middle of a picture. A friend there hides the enemy, their name and the own gun's fire: half of their
    /// width, the middle's half for each metre from the eye, and how far beside it one keeps. In metres.
    /// </summary>
    const float HalfBody = 0.35f, MiddleWidens = 0.105f, BesideMiddle = 0.6f;

    /// <summary>So far from the eye a friend in the middle matters, less and less. Metres.</summary>
    const float LaneLength = 12;

    /// <summary>
    /// Who looks through a scope sees whoever passes so far away, in metres, as large as others see them at the muzzle; and so much wider becomes the
    /// middle of that picture with each metre.
    /// </summary>
    const float ScopedLane = 32, ScopedMiddleWidens = 0.03f;

    /// <summary>What a scope shows to each side, in degrees.</summary>
    const float ScopeDegrees = 7;

    /// <summary>How far to each side of their view a friend's enemy is, in degrees, and how far away, in metres; and how often one looks for them, in seconds.</summary>
    const float BesideView = 25, FarthestEnemy = 30, SecondsBetweenLooks = 0.1f;

    /// <summary>Whoever has fired so many seconds ago still fights.</summary>
    public const float SecondsOfFight = 0.8f;

    /// <summary>Enemies who are nearer are in the way like friends, in metres: who hadn't noticed one ran into their face.</summary>
    const float Foes = 4;

    /// <summary>Friends on another floor are in nobody's way.</summary>
    const float Floor = 1.8f;

    /// <summary>
    /// What one metre too near, a step through somebody, one into a friend's lane and one with a friend in the own lane cost, against a step away
    /// from where the bot wants to go, which costs 1 to 2.
    /// </summary>
    const float CostOfCrowd = 1.6f, CostOfThrough = 3.4f, CostOfLane = 0.5f, CostOfFightersLane = 2.2f, CostOfBlockedLane = 3.4f;

    /// <summary>Of a step through the dead: one walks round them, but rather over them than not at all.</summary>
    const float CostOfFallen = 0.8f;

    /// <summary>
    /// What is left of the cost of a step through somebody who walks behind one or on one's left: they give way. Two who both did walked on in each other's arms.
    /// </summary>
    const float GoesFirst = 0.4f;

    /// <summary>Of a friend who runs ahead in the middle of what one sees: two who go the same way go beside each other.</summary>
    const float CostOfBack = 2.4f;

    /// <summary>Of leaving a place where the bot stands well, and where it stands and fires: whoever walks hits less.</summary>
    const float CostOfWalk = 0.3f, CostOfWalkInFire = 0.55f;

    /// <summary>Of going slower. It lets others get ahead.</summary>
    const float CostOfPatience = 0.3f, SlowPace = 0.4f;

    /// <summary>Of another direction than before, as a cosine: nobody dithers.</summary>
    const float CostOfTurn = 0.35f, SameWay = 0.8f;

    /// <summary>Who comes less far than this, as a part of the way that it wants, is held up.</summary>
    const float HeldUp = 0.5f;

    /// <summary>Friends first, then enemies and the dead.</summary>
    readonly List<Neighbour> inTheWay = [];
    int friendCount;

    /// <summary>Whom friends have in sight, by the friends' actor numbers.</summary>
    readonly Dictionary<int, PlayerController> enemies = [];
    float untilLook;
    Vector3 last;

    /// <summary>From where it wants to go, in degrees.</summary>
    static ReadOnlySpan<float> Turns => [0, 35, -35, 70, -70, 105, -105, 140, -140, 180];

    /// <summary>By friends, and not by a wall.</summary>
    public bool IsHeldUp { get; private set; }

    /// <summary>A friend stands between the muzzle and the target: nobody fires into a back.</summary>
    public bool IsBlocked { get; private set; }

    /// <summary>A friend stands in what the own gun's scope would show: one looks past them first.</summary>
    public bool IsScopeFull { get; private set; }

    /// <summary>Those who are near enough to matter.</summary>
    public ReadOnlySpan<Neighbour> Friends => CollectionsMarshal.AsSpan(inTheWay)[..friendCount];

    /// <param name="heading">Where it wants to go, of length 1 or none.</param>
    /// <param name="target">Whom it fights: what it aims at.</param>
    /// <param name="fires">Just now.</param>
    /// <returns>Where to go, and how fast: 1 at most.</returns>
    public Vector3 Find(PlayerController own, Vector3 heading, Vector3? target, bool fires)
    {
        IsBlocked = target is { } seen && IsAnybodyBetween(own.Aim.ShotOrigin, seen);
        return Choose(own.Transform.Position, heading, target, fires, CollectionsMarshal.AsSpan(inTheWay));
    }

    internal Vector3 Choose(Vector3 place, Vector3 heading, Vector3? target, bool fires, ReadOnlySpan<Neighbour> others)
    {
        if (others.Length == 0)
        {
            IsHeldUp = false;
            return last = heading;
        }

        bool waits = heading == default;
        Vector3 ahead = !waits ? Vector3.Normalize(heading) : target is { } enemy && BotLegs.Flat(enemy - place) is var way && way != default ? Vector3.Normalize(way) : Vector3.UnitZ;
        Vector3 best = default;
        Vector3 view = waits ? default : ahead;
        float least = (waits ? 0 : 1) + Weigh(place, default, target, view, others);
        for (int i = waits ? 0 : -1; i < Turns.Length; i++)
        {
            Vector3 step = i < 0 ? heading * SlowPace : Vector3.Transform(ahead, Rotations.FromAngles(0, Turns[i]));
            float cost = i < 0 ? CostOfPatience : !waits ? 1 - Vector3.Dot(step, ahead) : fires ? CostOfWalkInFire : CostOfWalk;
            if (last != default && Vector3.Dot(step, last) < step.Length() * last.Length() * SameWay)
                cost += CostOfTurn;
            if (cost < least)
                cost += Weigh(place, step, target, view, others);
            bool isWanted = !waits && i <= 0;   // a way leads there, even if it turns before a whole step is done
            if (cost < least && (isWanted || hasRoom(place, Vector3.Normalize(step))))
                (best, least) = (step, cost);
        }

        IsHeldUp = !waits && Vector3.Dot(best, ahead) < HeldUp;
        return last = best;
    }

    public static bool HasFired(PlayerController player, float seconds) => player.Weaponry.CurrentWeapon is GunController gun && gun.Time - gun.LastShotTime < seconds;

    /// <summary>What others make of a step. Nothing, if it ends where nobody minds.</summary>
    static float Weigh(Vector3 place, Vector3 step, Vector3? target, Vector3 view, ReadOnlySpan<Neighbour> others)
    {
        Vector3 moved = step * WalkingSpeed * SecondsAhead;
        float cost = 0;
        foreach (Neighbour other in others)
            cost += WeighOne(other, place, moved, target, view);
        return cost;
    }

    static float WeighOne(in Neighbour other, Vector3 place, Vector3 moved, Vector3? target, Vector3 view)
    {
        Vector3 before = BotLegs.Flat(place - other.Place), theirs = other.Velocity * SecondsAhead, after = before + moved - theirs;
        if (other.HasFallen)
            return CostOfFallen * Math.Max(0, 1 - (NearestOnWay(before, after) / ArmsLength));
        float distance = after.Length();
        float cost = CostOfCrowd * Math.Max(0, Apart - distance) / Apart;
        bool goesFirst = view != default && theirs != default && Vector3.Dot(before, view + new Vector3(view.Z, 0, -view.X)) > 0;
        cost += CostOfThrough * (goesFirst ? GoesFirst : 1) * Math.Max(0, 1 - (NearestOnWay(before, after) / ArmsLength));
        if (other.IsFoe)
            return cost;
        cost += (other.Fights ? CostOfFightersLane : CostOfLane) * Math.Max(ShareInLane((before + after) / 2, other.View, other.IsScoped), ShareInLane(after, other.View, other.IsScoped));
        if (target is { } enemy && BotLegs.Flat(enemy - place) - moved is var lane && lane.Length() is > 0.1f and var length && Vector3.Dot(-after, lane) < length * length)
            cost += CostOfBlockedLane * ShareInLane(-after, lane / length);
        else if (view != default)
            cost += CostOfBack * ShareInLane(-after, view);
        return cost;
    }

    /// <summary>How much somebody stands before a gun: 1 in the middle of what its shooter sees, 0 beside it or behind them.</summary>
    /// <param name="place">From the shooter.</param>
    /// <param name="way">Of the bullets, of length 1.</param>
    public static float ShareInLane(Vector3 place, Vector3 way, bool isScoped = false)
    {
        float ahead = Vector3.Dot(place, way), length = isScoped ? ScopedLane : LaneLength;
        if (ahead <= 0 || ahead >= length)
            return 0;
        const float atEdge = 0.75f;   // in the middle, too, each step aside is worth something
        float aside = (place - (way * ahead)).Length(), half = HalfBody + ((isScoped ? ScopedMiddleWidens : MiddleWidens) * ahead);
        float share = aside < half ? 1 - ((1 - atEdge) * aside / half) : atEdge * Math.Max(0, 1 - ((aside - half) / BesideMiddle));
        return share * (1 - (ahead / length / 2));
    }

    static float NearestOnWay(Vector3 from, Vector3 to)
    {
        Vector3 way = to - from;
        float length = way.LengthSquared();
        return length < 0.0001f ? from.Length() : (from + (way * Math.Clamp(-Vector3.Dot(from, way) / length, 0, 1))).Length();
    }

    /// <summary>Before each step: who is near, and before whose guns one shouldn't stand.</summary>
    public void LookAround(PlayerController own, float seconds)
    {
        const float step = WalkingSpeed * SecondsAhead;
        untilLook -= seconds;
        bool looks = untilLook <= 0;
        if (looks)
        {
            untilLook = SecondsBetweenLooks;
            enemies.Clear();
        }

        inTheWay.Clear();
        bool hasScope = own.Weaponry.CurrentWeapon is GunController { Parameters.SightType: SightType.SniperScope }, isFull = false;
        foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
        {
            Vector3 way = other.Transform.Position - own.Transform.Position;
            isFull |= hasScope && looks && other.Team == own.Team && other.Health > 0 && IsInScope(own, way);
            bool isScoped = other.Weaponry.CurrentWeapon is GunController { IsScoped: true };
            if (other.Team != own.Team || other.Health < 1 || MathF.Abs(way.Y) > Floor || BotLegs.Flat(way).Length() > (isScoped ? ScopedLane : LaneLength) + step)
                continue;
            Vector3 view = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(0, other.Aim.Data.BodyAngles.Y));
            if (looks && FindEnemyOf(other, view) is { } found)
                enemies[other.OwnerId] = found;
            bool fights = enemies.TryGetValue(other.OwnerId, out PlayerController? enemy) && enemy.Exists();
            if (fights && BotLegs.Flat(enemy!.Transform.Position - other.Transform.Position) is var lane && lane != default)
                view = Vector3.Normalize(lane);
            bool mindsBacks = fights || isScoped || HasFired(other, SecondsOfFight) || other.OwnerPlayer?.IsSimulated() != true;
            inTheWay.Add(new Neighbour(other.Transform.Position, BotLegs.Flat(other.Movement.Data.Velocity), view, mindsBacks, isScoped));
        }

        friendCount = inTheWay.Count;
        AddFallen(own);
        IsScopeFull = looks ? isFull : IsScopeFull;
        if (own.Weaponry.CurrentWeapon?.Id.IsKnife() == true)
            return;
        foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
        {
            Vector3 way = other.Transform.Position - own.Transform.Position;
            if (other.Team != own.Team && other.Health > 0 && MathF.Abs(way.Y) < Floor && BotLegs.Flat(way).Length() < Foes && LevelWays.IsInSight(own.Transform.Position, other.Transform.Position))
                inTheWay.Add(new Neighbour(other.Transform.Position, BotLegs.Flat(other.Movement.Data.Velocity), default, Fights: false, IsFoe: true));
        }
    }

    void AddFallen(PlayerController own)
    {
        foreach (RagdollController body in RagdollManager.Instance.Bodies)
        {
            Vector3 hip = body.Biped.RequireBone(BoneId.Hip).Position, way = hip - own.Transform.Position;
            if (!body.IsOwn && MathF.Abs(way.Y) < Floor && BotLegs.Flat(way).Length() < Foes)
                inTheWay.Add(new Neighbour(hip, default, default, Fights: false, HasFallen: true));
        }
    }

    /// <param name="way">To a friend.</param>
    static bool IsInScope(PlayerController own, Vector3 way)
    {
        Vector3 view = own.Aim.AimPivot.Forward;
        float ahead = Vector3.Dot(way, view);
        return ahead > 0 && ahead < ScopedLane && BotLegs.Flat(way - (view * ahead)).Length() < HalfBody + (MathF.Tan(float.DegreesToRadians(ScopeDegrees)) * ahead)
            && LevelWays.IsInSight(own.Transform.Position, own.Transform.Position + way);
    }

    /// <summary>Whom a friend has before them, nearest to where they look.</summary>
    static PlayerController? FindEnemyOf(PlayerController friend, Vector3 view)
    {
        PlayerController? found = null;
        float best = MathF.Cos(float.DegreesToRadians(BesideView));
        foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
        {
            Vector3 way = BotLegs.Flat(other.Transform.Position - friend.Transform.Position);
            float distance = way.Length();
            if (other.Team == friend.Team || other.Health < 1 || distance is < 0.1f or > FarthestEnemy || Vector3.Dot(way, view) < best * distance)
                continue;
            if (!LevelWays.IsInSight(friend.Transform.Position, other.Transform.Position))
                continue;
            best = Vector3.Dot(way, view) / distance;
            found = other;
        }

        return found;
    }

    bool IsAnybodyBetween(Vector3 muzzle, Vector3 target)
    {
        const float body = 0.3f;
        Vector3 way = BotLegs.Flat(target - muzzle);
        float length = way.Length();
        foreach (Neighbour friend in Friends)
        {
            Vector3 there = BotLegs.Flat(friend.Place - muzzle);
            float ahead = Vector3.Dot(there, way) / Math.Max(length, 0.01f);
            if (ahead > 0 && ahead < length && there.LengthSquared() - (ahead * ahead) < body * body)
                return true;
        }

        return false;
    }

    /// <param name="View">To the enemy whom they have in sight, or where they look. Flat and of length 1.</param>
    /// <param name="Fights">They have one, or have just fired; or they are a person, before whose eyes nobody stops.</param>
    /// <param name="IsScoped">They look through a scope.</param>
    /// <param name="IsFoe">An enemy, who is only kept off.</param>
    /// <param name="HasFallen">They lie there, or are about to.</param>
    internal readonly record struct Neighbour(Vector3 Place, Vector3 Velocity, Vector3 View, bool Fights, bool IsScoped = false, bool IsFoe = false, bool HasFallen = false);
}
