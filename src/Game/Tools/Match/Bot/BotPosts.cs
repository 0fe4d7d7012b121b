using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Tools;

/// <summary>Finds places from which something can be guarded, and what there is to watch from them.</summary>
/// <param name="random">The bot's own: everybody stands somewhere else.</param>
sealed class BotPosts(LevelWays ways, WorldRandom random)
{
    const float EyeHeight = 1.6f;
    const float ChestHeight = 1.2f;

    /// <summary>A post is so far from what it guards.</summary>
    const float NearestPost = 2.5f;
    const float FarthestPost = 11;

    /// <summary>Nobody watches a way up to their own feet, nor one that is farther than a fight.</summary>
    const float NearestView = 4;
    const float FarthestView = 32;

    /// <summary>Places of the way from one look to the next.</summary>
    const int PlacesBetweenLooks = 3;

    /// <summary>The first glimpse round a corner shows mostly the corner: what has been in sight for so many looks is watched.</summary>
    const int LooksInSight = 3;

    static Physics Physics => World.Current.Physics;

    /// <returns>A place that sees the guarded one, or that one itself.</returns>
    public Vector3 FindPost(Vector3 guarded)
    {
        Vector3 post = guarded;
        int found = 0;
        foreach (int spot in ways.Spots)
        {
            Vector3 place = ways.Map.Places[spot];
            float distance = Vector3.Distance(place, guarded);
            if (distance is < NearestPost or > FarthestPost || !IsInSight(place, guarded))
                continue;
            if (random.Range(0, ++found) == 0)
                post = place;
        }

        return post;
    }

    /// <summary>Where somebody who comes from another place will be seen first.</summary>
    /// <returns>Null if they will suddenly stand there.</returns>
    public Vector3? FindView(Vector3 post, Vector3 origin)
    {
        int[] steps = ways.StepsTo(ways.Map.Nearest(post));
        Vector3? view = null;
        int count = 0, seen = 0;
        for (int place = ways.Map.Nearest(origin); place >= 0; place = steps[place])
        {
            Vector3 point = ways.Map.Places[place];
            if (count++ % PlacesBetweenLooks != 0 || Vector3.Distance(point, post) > FarthestView)
                continue;
            if (Vector3.Distance(point, post) < NearestView || seen == LooksInSight)
                break;
            if (IsInSight(post, point))
            {
                view = point + new Vector3(0, ChestHeight, 0);
                seen++;
            }
            else if (seen > 0)
            {
                break;
            }
        }

        return view;
    }

    /// <summary>On the way from one place to another.</summary>
    public Vector3 FindHalfway(Vector3 from, Vector3 to)
    {
        int[] steps = ways.StepsTo(ways.Map.Nearest(to));
        int halfway = ways.Map.Nearest(from);
        int end = halfway;
        while (end >= 0 && steps[end] >= 0)
        {
            end = steps[end];
            end = steps[end];
            halfway = steps[halfway];
        }

        return ways.Map.Places[halfway];
    }

    static bool IsInSight(Vector3 from, Vector3 place) =>
        !Physics.CastLine(from + new Vector3(0, EyeHeight, 0), place + new Vector3(0, ChestHeight, 0), out _, (int)Layers.BulletMask);
}
