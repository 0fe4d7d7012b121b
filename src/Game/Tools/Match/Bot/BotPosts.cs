using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Tools;

/// <summary>Finds places from which something can be guarded, and what there is to watch from them.</summary>
/// <param name="random">The bot's own.</param>
sealed class BotPosts(LevelWays ways, WorldRandom random)
{
    const float EyeHeight = 1.6f;
    const float ChestHeight = 1.2f;

    /// <summary>A post is so far from what it guards.</summary>
    const float NearestPost = 2.5f;
    const float FarthestPost = 11;

    /// <summary>Nobody watches their own feet, nor what is farther than a fight.</summary>
    const float NearestView = 1.5f;
    const float FarthestView = 32;

    /// <summary>Places of the way from one look to the next.</summary>
    const int PlacesBetweenLooks = 3;

    static Physics Physics => World.Current.Physics;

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

    /// <param name="number">Of the player in their side: everybody stands somewhere else.</param>
    /// <returns>A place that sees the guarded one, or that one itself.</returns>
    public Vector3 FindPost(Vector3 guarded, int number)
    {
        var posts = new List<Vector3>();
        foreach (int spot in ways.Spots)
        {
            Vector3 place = ways.Map.Places[spot];
            if (Vector3.Distance(place, guarded) is >= NearestPost and <= FarthestPost && IsInSight(place, guarded))
                posts.Add(place);
        }

        return posts.Count == 0 ? guarded : posts[number % posts.Count];
    }

    /// <summary>Where somebody who comes from another place will be seen first.</summary>
    /// <param name="origin">Name few different ones: each costs a search.</param>
    /// <returns>Null if they will suddenly stand there.</returns>
    public Vector3? FindView(Vector3 post, Vector3 origin)
    {
        int[] steps = ways.StepsTo(ways.Map.Nearest(origin));
        Vector3? view = null, corner = null;
        int count = 0;
        for (int place = ways.Map.Nearest(post); place >= 0; place = steps[place])
        {
            Vector3 point = ways.Map.Places[place];
            if (count++ % PlacesBetweenLooks != 0 || Vector3.Distance(point, post) < NearestView)
                continue;
            if (Vector3.Distance(point, post) > FarthestView || !IsInSight(post, point))
                break;
            view = corner ?? point;   // the last place in sight shows mostly the corner behind which it lies
            corner = point;
        }

        return view + new Vector3(0, ChestHeight, 0);
    }

    static bool IsInSight(Vector3 from, Vector3 place) =>
        !Physics.CastLine(from + new Vector3(0, EyeHeight, 0), place + new Vector3(0, ChestHeight, 0), out _, (int)Layers.BulletMask);
}
