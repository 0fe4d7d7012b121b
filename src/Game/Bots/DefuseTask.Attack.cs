using System.Collections.Immutable;
using System.Numerics;
using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Bots;

/// <summary>How attackers take the bomb to a site: in pairs, on two ways, one pair after the other.</summary>
sealed partial class DefuseTask
{
    /// <summary>When so much of a round is left, nobody waits any longer.</summary>
    const double SecondsToPlant = 30;

    /// <summary>Attackers who have lost too many may give up when they have little time left. So rounds end by the clock, too.</summary>
    const double SecondsToHide = 32;
    const int HopelessMinority = 2;

    /// <summary>People lead the attack when they carry the bomb: this near to a site, they want to plant there.</summary>
    const float LeadingMetres = 16;

    /// <summary>They wait for the attack so near to each other that they also arrive together.</summary>
    const float FarthestMeeting = 6;

    /// <summary>Attackers go in when all are so near to where they gather, in metres, or one has fallen; or else after so many seconds.</summary>
    const float Gathered = 3.5f;
    const double LongestGathering = 10;

    /// <summary>
    /// Then they go in two by two, in seconds from one pair to the next, and from one of a pair to the other: five who came through a door at once were a heap
    /// to shoot into, and won two rounds of three.
    /// </summary>
    const double BetweenPairs = 1.6, InPair = 0.5;

    bool hasGathered;

    /// <summary>After the attack has begun.</summary>
    double entersAt;

    /// <summary>Everybody else covers the one who plants.</summary>
    Vector3 FindAttack(PlayerController own, RelayRoom room)
    {
        if (plan.GivesUp && IsHopeless(room))
            return ways.TrStart;
        if (WeaponDropManager.Exists && WeaponDropManager.Instance.Bomb is { Transform.Position: var lost } && IsNearest(own, lost))
            return lost;
        int? led = FindLedSite();
        if (led == null && IsWaiting(room))
            return meeting;
        int target = led ?? plan.Site;
        AttackWays attack = ways.Attacks[target];
        bool isBomber = BombManager.Instance.IsLocalBomber;
        if (!hasGathered && (led != null || HasGathered(room, target)))
        {
            hasGathered = true;
            int pair = isBomber ? 2 : ownNumber / 2;   // others go ahead of the bomb
            entersAt = led != null || HasLoss(room, Team.Tr) ? Now : Now + (pair * BetweenPairs) + (ownNumber % 2 * InPair);
        }

        if (hasGathered && Now >= entersAt)
            return isBomber ? places[target] : posts[target];
        return FindGathering(attack, isBomber);
    }

    /// <summary>Two gather on the other way, and whoever has the bomb behind the first two.</summary>
    Vector3 FindGathering(AttackWays attack, bool isLast)
    {
        bool isOnFlank = plan.HasFlank && !isLast && ownNumber is 2 or 3;
        ImmutableArray<Vector3> gathering = isOnFlank ? attack.Other : attack.Shortest;
        return gathering[(isLast || ownNumber > 3 ? 2 : ownNumber % 2) % gathering.Length];
    }

    bool HasGathered(RelayRoom room, int site)
    {
        if (MustStay)
            return false;
        return Now - room.GetStateStartTime() > SecondsOfWait() + LongestGathering || HasLoss(room, Team.Tr) || AreAllBefore(site, Team.Tr);
    }

    /// <summary>The side's bots, or have gone in already. Nobody waits for people.</summary>
    bool AreAllBefore(int site, Team side)
    {
        AttackWays approach = side == Team.Tr ? ways.Attacks[site] : ways.Returns[site];
        foreach (PlayerController friend in PlayerManager.Instance.RemotePlayers)
        {
            if (friend.Team == side && friend.Health > 0 && friend.OwnerPlayer?.IsSimulated() == true && !IsThere(friend))
                return false;
        }

        return game.LocalPlayer is { } own && IsThere(own);

        bool IsThere(PlayerController player) =>
            IsNear(approach.Shortest, player.Transform.Position) || IsNear(approach.Other, player.Transform.Position) || Vector3.Distance(player.Transform.Position, places[site]) < ThreatMetres;

        static bool IsNear(ImmutableArray<Vector3> gathering, Vector3 position)
        {
            foreach (Vector3 place in gathering)
            {
                if (Vector3.Distance(place, position) < Gathered)
                    return true;
            }

            return false;
        }
    }

    /// <summary>Also before the round runs, or all would first look, and go, where they don't want to be yet.</summary>
    bool IsWaiting(RelayRoom room) =>
        MustStay ? SecondsOfWait() > 0 : game.CurrentStateId == GameStateId.RoundRunning && Now - room.GetStateStartTime() < SecondsOfWait();

    double SecondsOfWait() => Math.Min(plan.SecondsToWait, ((DefuseSettings)game.Settings).RoundRunningTime - SecondsToPlant);

    bool IsHopeless(RelayRoom room)
    {
        double limit = ((DefuseSettings)game.Settings).RoundRunningTime - SecondsToHide;
        return game.CurrentStateId == GameStateId.RoundRunning && Now - room.GetStateStartTime() > limit
            && IsMinority(room, Team.Tr);
    }

    static bool IsMinority(RelayRoom room, Team side) => CountLiving(room, side.Opposite()) - CountLiving(room, side) >= HopelessMinority;

    static bool HasLoss(RelayRoom room, Team side)
    {
        for (int i = 0; i < room.Players.Count; i++)
        {
            if (room.Players[i].GetTeam() == side && room.Players[i].IsDead())
                return true;
        }

        return false;
    }

    static int CountLiving(RelayRoom room, Team side)
    {
        int count = 0;
        for (int i = 0; i < room.Players.Count; i++)
            count += room.Players[i].GetTeam() == side && !room.Players[i].IsDead() ? 1 : 0;
        return count;
    }

    /// <summary>The one before which a person stands with the bomb: the others go in with them.</summary>
    int? FindLedSite()
    {
        if (RelayNetwork.Client.FindObject(BombManager.Instance.BomberViewId)?.Owner is not { } carrier || carrier.IsSimulated()
            || PlayerManager.Instance.GetPlayer(carrier.ActorNumber) is not { } body)
        {
            return null;
        }

        int site = Vector3.Distance(body.Transform.Position, places[0]) < Vector3.Distance(body.Transform.Position, places[1]) ? 0 : 1;
        return Vector3.Distance(body.Transform.Position, places[site]) < LeadingMetres ? site : null;
    }
}
