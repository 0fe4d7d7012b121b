using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Match;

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
}
