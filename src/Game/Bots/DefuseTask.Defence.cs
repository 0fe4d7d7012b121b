using System.Collections.Immutable;
using System.Numerics;
using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Bots;

/// <summary>
/// How defenders hold both sites: one watches each, the others wait near by and come together when it is attacked. Who is alone against many leaves the site
/// until then: those who stayed fell one by one, and nobody was left to go to the bomb.
/// </summary>
sealed partial class DefuseTask
{
    /// <summary>Enemies who are so near to a site attack it.</summary>
    const float ThreatMetres = 14;
    const double SecondsBetweenLooks = 0.5;

    /// <summary>By so many more attackers a site is lost for now.</summary>
    const int TooMany = 2;

    /// <summary>So long they wait for each other before they come back, in seconds.</summary>
    const double LongestRegrouping = 8;

    /// <summary>The others come when they are called.</summary>
    const int Guards = 2;

    /// <summary>Of its site's defence; it changes with what the side sees.</summary>
    int ownSite;

    double nextLook;
    double secondsToDecide;

    /// <summary>To which they will come back together, and when: nobody has decided yet before that is known.</summary>
    int? lostSite;
    double lostAt;
    double? returnsAt;

    /// <summary>Where it waits for the others until then.</summary>
    Vector3 gathering;

    public override Vector3? FindShelter(PlayerController own)
    {
        if (own.Team != Team.Ct || !IsOnDuty)
            return null;
        if (BombManager.Instance is { IsPlanted: true, IsDone: false } bomb && SavesGun(own))
            return places[1 - Array.IndexOf(sites, bomb.BombSiteOfBomb)];
        return lostSite != null && returnsAt == null && ownNumber < Guards ? gathering : null;
    }

    /// <summary>Leaves its site when the other one is attacked and its own not, or when too many attack it.</summary>
    Vector3 FindDefence()
    {
        if (Now >= nextLook && RadarManager.Exists && RadarManager.Instance.Viewer != null)
        {
            nextLook = Now + SecondsBetweenLooks;
            int there = CountEnemies(places[1 - ownSite]), here = CountEnemies(places[ownSite]);
            bool mustHelp = there > here;
            secondsToDecide -= mustHelp ? SecondsBetweenLooks : 0;
            if (secondsToDecide < 0)
            {
                (ownSite, here) = (1 - ownSite, there);
                secondsToDecide = random.Range(2f, 6f);
            }

            if (lostSite != ownSite && (ownNumber < Guards ? here - CountFriends(places[ownSite]) >= TooMany : here > 0))
                LeaveSite(ownSite);
        }

        if (lostSite is { } site)
            return FindReturn(site) ?? posts[ownSite];
        return ownNumber < Guards ? posts[ownSite] : FindGathering(ways.Returns[ownSite], isLast: false);
    }

    /// <summary>To the nearer of the two ways on which all will come back.</summary>
    void LeaveSite(int site)
    {
        (lostSite, lostAt, returnsAt) = (site, Now, null);
        AttackWays approach = ways.Returns[site];
        Vector3 place = game.LocalPlayer!.Transform.Position;
        ImmutableArray<Vector3> nearer = Vector3.Distance(approach.Other[0], place) < Vector3.Distance(approach.Shortest[0], place) ? approach.Other : approach.Shortest;
        gathering = nearer[ownNumber % nearer.Length];
    }

    /// <summary>Where it waits for the others before they take a site back.</summary>
    /// <param name="latest">With the bomb ticking: then they go in, however few they are. Until then too few wait for the attackers to look elsewhere.</param>
    /// <returns>Null when it goes in.</returns>
    Vector3? FindReturn(int site, double? latest = null)
    {
        if (lostSite != site)
            LeaveSite(site);
        RelayRoom room = RelayNetwork.Client.Room!;
        bool areTooFew = latest != null && IsMinority(room, Team.Ct);
        if (CountLiving(room, Team.Tr) == 0 || (returnsAt == null && !areTooFew && CountLiving(room, Team.Ct) == 1) || Now > latest)
            returnsAt = Math.Min(Now, returnsAt ?? Now);   // there is nobody to fear, or to wait for, or no time left
        else if (returnsAt == null && !areTooFew && (Now > Math.Min(lostAt + LongestRegrouping, latest - SecondsToClear ?? double.MaxValue) || AreAllBefore(site, Team.Ct)))
            returnsAt = Now + (ownNumber / 2 * BetweenPairs) + (ownNumber % 2 * InPair);
        return Now < (returnsAt ?? double.MaxValue) ? gathering : null;
    }

    /// <summary>Defenders there, with the bot itself.</summary>
    int CountFriends(Vector3 place)
    {
        int count = game.LocalPlayer is { } own && Vector3.Distance(own.Transform.Position, place) < ThreatMetres ? 1 : 0;
        foreach (PlayerController friend in PlayerManager.Instance.RemotePlayers)
            count += friend.Team == Team.Ct && friend.Health > 0 && Vector3.Distance(friend.Transform.Position, place) < ThreatMetres ? 1 : 0;
        return count;
    }

    /// <summary>As far as the radar shows them.</summary>
    static int CountEnemies(Vector3 place)
    {
        const float seconds = 5;
        RadarState known = RadarManager.Instance.GetState(seconds);
        int count = 0;
        foreach (RelayPlayer enemy in known.SpottedEnemies)
        {
            if (PlayerManager.Instance.GetPlayer(enemy.ActorNumber) is { } body && Vector3.Distance(body.Transform.Position, place) < ThreatMetres)
                count++;
        }

        foreach (RadarPlayerBlip lost in known.LostBlips.Values)
        {
            if (Vector3.Distance(lost.Position, place) < ThreatMetres)
                count++;
        }

        return count;
    }
}
