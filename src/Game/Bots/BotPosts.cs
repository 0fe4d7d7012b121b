using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Bots;

/// <summary>Finds places from which something can be guarded.</summary>
/// <param name="random">The bot's own.</param>
sealed class BotPosts(LevelWays ways, WorldRandom random)
{
    const float ChestHeight = 1.2f;

    /// <summary>A post is so far from what it guards.</summary>
    const float NearestPost = 2.5f;
    const float FarthestPost = 11;

    /// <summary>As many are in use at the same time. Only for want of open ones does somebody stand behind a corner.</summary>
    const int PostsOfASide = 5;

    /// <summary>So far apart are two who wait for the same thing, in metres. Who comes nearer stands in the other's arms.</summary>
    const float Elbowroom = 1.4f;

    /// <summary>A place on which a friend stood, and the one beside it that was free.</summary>
    Vector3 taken, beside;

    /// <summary>From a place that a friend has taken, in metres and degrees.</summary>
    static ReadOnlySpan<float> Rings => [1.8f, 3];

    static ReadOnlySpan<float> Turns => [0, 180, 90, -90, 45, -45, 135, -135];

    /// <returns>A place inside, which is known to the ways already.</returns>
    public Vector3 FindPlaceIn(Bounds zone)
    {
        Vector3 found = zone.Centre with { Y = zone.Least.Y };
        int count = 0;
        foreach (int spot in ways.Spots)
        {
            if (zone.Contains(ways.Map.Places[spot] + new Vector3(0, ChestHeight, 0)) && random.Range(0, ++count) == 0)
                found = ways.Map.Places[spot];
        }

        return found;
    }

    /// <param name="enemies">Who may come.</param>
    /// <param name="number">Of the player in their side: everybody stands somewhere else.</param>
    /// <returns>A place that sees the guarded one, and if possible also whoever comes there; or the guarded one itself.</returns>
    public Vector3 FindPost(Vector3 guarded, Team enemies, int number, float farthest = FarthestPost)
    {
        var posts = new List<Vector3>();
        int open = 0;
        foreach (int spot in ways.Spots)
        {
            Vector3 place = ways.Map.Places[spot];
            if (Vector3.Distance(place, guarded) < NearestPost || Vector3.Distance(place, guarded) > farthest || !LevelWays.IsInSight(place, guarded))
                continue;
            if (ways.Overlooks(spot, enemies))
                posts.Insert(open++, place);
            else
                posts.Add(place);
        }

        return posts.Count == 0 ? guarded : posts[number % Math.Clamp(posts.Count, 1, Math.Max(open, PostsOfASide))];
    }

    /// <summary>The place itself, or one beside it if a friend stands there already: whole sides waited in one another.</summary>
    public Vector3 FindFree(PlayerController own, Vector3 place)
    {
        if (place == taken && IsFree(own, beside))
            return beside;
        if (IsFree(own, place))
            return place;
        foreach (float metres in Rings)
        {
            foreach (float turn in Turns)
            {
                Vector3 way = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(0, turn));
                if (ways.FindStraight(place, place + (way * metres)) is { } there && IsFree(own, there))
                {
                    (taken, beside) = (place, there);
                    return there;
                }
            }
        }

        return place;
    }

    static bool IsFree(PlayerController own, Vector3 place)
    {
        float distance = Math.Min(Elbowroom, Vector3.Distance(own.Transform.Position, place));
        foreach (PlayerController friend in PlayerManager.Instance.RemotePlayers)
        {
            if (friend.Team == own.Team && friend.Health > 0 && Vector3.Distance(friend.Transform.Position, place) < distance)
                return false;
        }

        return true;
    }
}
