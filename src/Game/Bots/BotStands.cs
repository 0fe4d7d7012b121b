using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Bots;

/// <summary>
/// Finds where to stand in a fight, as good players do without a thought: where the whole enemy is seen, with no friend before the gun and nobody's
/// gun behind the back, an arm's length from walls. Steps alone never got there: each one that led out of a friend's way led into another's.
/// </summary>
/// <param name="findStraight">The place on the ground to which one comes straight on from one towards another; null if something is between.</param>
sealed class BotStands(Func<Vector3, Vector3, Vector3?> findStraight)
{
    const float SecondsBetweenLooks = 0.35f;

    /// <summary>Where friends and the enemy will be by then, in seconds.</summary>
    const float Foresight = 0.4f;
    const float EyeHeight = 1.6f, Hips = 0.85f, Knees = 0.45f;

    /// <summary>Friends keep so far from each other, in metres: side by side, as the enemy sees them.</summary>
    const float Apart = 2.5f;

    /// <summary>From nearer enemies one goes back. Metres.</summary>
    const float NearestFight = 6;

    /// <summary>
    /// A wall or a post that is so near to the eyes, so far to the side of the enemy, fills half of the picture. Metres, degrees, and half the width of a look,
    /// in metres.
    /// </summary>
    const float AtWall = 1.2f, BesideEnemy = 25, HalfLook = 0.2f;

    /// <summary>
    /// What it costs to have a friend before the gun, to stand before that of one who fights or of another, to stand as near as one can to a friend, and
    /// not to see the enemy's hips or knees, or not to be seen by them; for each side with a wall; for each metre that the enemy is too near; and
    /// for each metre to walk there.
    /// </summary>
    const float OfBlockedGun = 3, OfFightersGun = 2.5f, OfGun = 0.6f, OfCrowd = 1.2f, OfHiddenHips = 1.5f, OfHiddenKnees = 0.6f, OfSlit = 1, OfWall = 0.5f, OfNearness = 0.3f, OfMetre = 0.22f;

    /// <summary>Nobody walks for less, and whoever is on the way goes on for less.</summary>
    const float WorthGoing = 0.7f, WorthGoingOn = 0.3f;

    /// <summary>Metres from where the stand is left alone.</summary>
    const float Reached = 0.45f;

    Vector3? stand;

    /// <summary>By the world's clock, which goes on between fights: a stand of the last one leads nowhere.</summary>
    double nextLook;
    int enemy;

    /// <summary>From the bot, in metres.</summary>
    static ReadOnlySpan<float> Rings => [1.4f, 2.8f, 4.5f];

    static ReadOnlySpan<float> Turns => [90, -90, 60, -60, 120, -120, 30, -30, 150, -150, 0, 180];

    /// <param name="friends">Who are near.</param>
    /// <returns>A place on the ground, to which one can walk straight on, or null where the bot stands well.</returns>
    public Vector3? Find(PlayerController own, PlayerController other, ReadOnlySpan<BotSteps.Neighbour> friends)
    {
        Vector3 place = own.Transform.Position;
        double time = World.Current.Clock.Time;
        if (other.OwnerId != enemy || time >= nextLook)
        {
            stand = Look(place, other.Transform.Position + (BotLegs.Flat(other.Movement.Data.Velocity) * Foresight), friends, stand != null && other.OwnerId == enemy ? WorthGoingOn : WorthGoing);
            enemy = other.OwnerId;
            nextLook = time + SecondsBetweenLooks;
        }

        if (stand is { } goal && BotLegs.Flat(goal - place).Length() < Reached)
            stand = null;
        return stand;
    }

    /// <param name="target">The enemy's feet.</param>
    /// <param name="worth">By so much another place must be better.</param>
    internal Vector3? Look(Vector3 place, Vector3 target, ReadOnlySpan<BotSteps.Neighbour> friends, float worth = WorthGoing)
    {
        Vector3 way = BotLegs.Flat(target - place);
        if (way == default)
            return null;
        way = Vector3.Normalize(way);
        float least = Weigh(place, target, friends, float.MaxValue) - worth;
        Vector3? best = null;
        foreach (float metres in Rings)
        {
            foreach (float turn in Turns)
            {
                if (least <= metres * OfMetre)
                    return best;
                if (findStraight(place, place + (Vector3.Transform(way, Rotations.FromAngles(0, turn)) * metres)) is not { } there)
                    continue;
                float cost = (metres * OfMetre) + Weigh(there, target, friends, least - (metres * OfMetre));
                if (cost < least)
                    (best, least) = (there, cost);
            }
        }

        return best;
    }

    /// <summary>What is wrong with a place from which to fight.</summary>
    /// <param name="most">It is worth no longer look once it costs so much.</param>
    static float Weigh(Vector3 place, Vector3 target, ReadOnlySpan<BotSteps.Neighbour> friends, float most)
    {
        Vector3 way = BotLegs.Flat(target - place);
        float distance = way.Length(), cost = OfNearness * Math.Max(0, NearestFight - distance);
        way = distance < 0.01f ? Vector3.UnitZ : way / distance;
        foreach (BotSteps.Neighbour friend in friends)
        {
            Vector3 there = BotLegs.Flat(friend.Place - place) + (friend.Velocity * Foresight);
            cost += OfCrowd * Math.Max(0, 1 - (there.Length() / Apart));
            cost += there.Length() < distance ? OfBlockedGun * BotSteps.ShareInLane(there, way) : 0;
            cost += (friend.Fights ? OfFightersGun : OfGun) * BotSteps.ShareInLane(-there, friend.View, friend.IsScoped);
        }

        if (cost >= most)
            return cost;
        Vector3 eye = place + new Vector3(0, EyeHeight, 0);
        bool seesHips = IsFree(eye, target + new Vector3(0, Hips, 0));
        if (!seesHips && !IsFree(eye, target + new Vector3(0, EyeHeight, 0)))
            return float.MaxValue;
        cost += (seesHips ? 0 : OfHiddenHips) + (IsFree(eye, target + new Vector3(0, Knees, 0)) ? 0 : OfHiddenKnees);
        cost += IsFree(target + new Vector3(0, EyeHeight, 0), place + new Vector3(0, Hips, 0)) ? 0 : OfSlit;
        for (int side = -1; side <= 1 && cost < most; side += 2)
        {
            Vector3 beside = Vector3.Transform(way, Rotations.FromAngles(0, side * BesideEnemy));
            cost += World.Current.Physics.CastSphere(eye, HalfLook, beside, Math.Min(AtWall, distance), out _, (int)Layers.BulletMask) ? OfWall : 0;
        }

        return cost;
    }

    static bool IsFree(Vector3 from, Vector3 to) => !World.Current.Physics.CastLine(from, to, out _, (int)Layers.BulletMask);
}
