using System.Collections.Immutable;
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Bots;

/// <summary>
/// Plays the bomb mode as its side has planned the round. Attackers take the bomb to a site, at once or after a wait, and guard it there.
/// Defenders watch the ways to both sites, help where enemies show up, and go where it ticks, however few they are: one defuses, the others
/// cover them. Before the bomb goes off, everybody runs who can't stop it any more.
/// </summary>
sealed class DefuseTask : BotTask
{
    /// <summary>Below this there are no rifles.</summary>
    const int RifleMoney = 1950;

    /// <summary>Enough to get out of the bomb's reach.</summary>
    const double SecondsToFlee = 7;

    /// <summary>Whoever guards the bomb, hears it defused and sees nobody after so long, goes there: something hides them.</summary>
    const double SecondsToFindSapper = 1;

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
    const double LongestGathering = 15;

    /// <summary>Then they go in one by one, so many seconds apart: all at once they won two rounds of three.</summary>
    const double BetweenEntries = 0.9;

    /// <summary>Enemies who are so near to a site attack it.</summary>
    const float ThreatMetres = 14;
    const double SecondsBetweenLooks = 0.5;

    /// <summary>Who guards something looks where enemies may come from; now and then elsewhere.</summary>
    const float WatchingChance = 0.8f;

    /// <summary>Whoever has seen nobody from a place for so long takes another one: they stood like a post. Seconds there, and metres from it.</summary>
    const float LeastSecondsAtPost = 3.5f, MostSecondsAtPost = 6, AtPost = 2.5f;

    /// <summary>Where a friend is so near, nobody else takes their place. Metres.</summary>
    const float OfFriend = 3;

    readonly DefuseController game;
    readonly LevelWays ways;
    readonly WorldRandom random;
    readonly BotPosts guards;
    readonly BombSite[] sites = [.. World.Current.FindComponents<BombSite>()];
    readonly float secondsToDefuse;

    /// <summary>In each site in this round: where it would plant, and where it stands on guard.</summary>
    readonly Vector3[] places = new Vector3[2];
    readonly Vector3[] posts = new Vector3[2];

    /// <summary>Where it waits for the attack, beside the others.</summary>
    Vector3 meeting;
    RoundPlan plan = null!;
    int plannedRound;

    /// <summary>In its side, so that everybody stands somewhere else, and those who share a site next to each other.</summary>
    int postNumber;

    /// <summary>Of its site's defence; it changes with what the side sees.</summary>
    int ownSite;

    /// <summary>In its side, from 0.</summary>
    int ownNumber;
    bool hasGathered;

    /// <summary>After the attack has begun.</summary>
    double entersAt;
    double nextLook;
    double secondsToDecide;

    /// <summary>Beside the planted bomb.</summary>
    Vector3? bombPost;

    /// <summary>The last of the ways at which it has looked.</summary>
    int watched;

    /// <summary>When it takes another place, if nobody comes.</summary>
    double leavesAt;
    float secondsAtPost = LeastSecondsAtPost;

    public DefuseTask(DefuseController game, LevelWays ways, WorldRandom random)
    {
        this.game = game;
        this.ways = ways;
        this.random = random;
        guards = new BotPosts(ways, random);
        secondsToDefuse = ((DefuseKitParameters)WeaponResources.LoadParameters(WeaponId.DefuseKit)).DefuseDuration;
    }

    /// <summary>Nobody can walk before the round runs, but all look where they will go.</summary>
    public override bool MustStay => game.CurrentStateId == GameStateId.RoundStarting;

    /// <summary>An attacker who runs from whoever defuses the bomb has lost the round.</summary>
    public override bool MustFight => game.LocalPlayer?.Team == Team.Tr && BombManager.Exists && IsBeingStopped(BombManager.Instance);

    static double Now => RelayNetwork.Client.ServerTime;

    /// <summary>A bomb may still go off when the round is won, and takes the guns of the next one from whoever stays beside it.</summary>
    bool IsOnDuty => BombManager.Exists && game.CurrentStateId switch
    {
        GameStateId.RoundStarting or GameStateId.RoundRunning or GameStateId.BombPlanted => true,
        GameStateId.RoundEnding => BombManager.Instance is { IsPlanted: true, IsDone: false },
        _ => false,
    };

    /// <summary>One of the best that it can pay, or nothing, to have a rifle in the next round.</summary>
    public override WeaponParameters? ChooseGun(GameController game, WorldRandom random)
    {
        if (game.LocalPlayer is not { } own || !own.Weaponry.IsSlotFree(WeaponIds.PrimarySlot))
            return null;
        WeaponParameters[] guns = [.. game.WeaponParametersTable.Where(game.CanBuy).OrderByDescending(static gun => gun.Cost).Take(3)];
        bool saves = game.CurrentStateId >= GameStateId.RoundStarting && RoundPlan.Of(RelayNetwork.Client.Room!, own.Team).Saves;
        return guns.Length > 0 && (guns[0].Cost >= RifleMoney || !saves) ? guns[random.Range(0, guns.Length)] : null;
    }

    public override Vector3? FindPlace(PlayerController own)
    {
        if (!IsOnDuty)
            return null;
        RelayRoom room = RelayNetwork.Client.Room!;
        if (room.GetRoundNumber() != plannedRound)
            Plan(own, room);
        BombManager bomb = BombManager.Instance;
        if (bomb.IsPlanted)
            return FindPlaceAtBomb(own, bomb);
        if (own.Team == Team.Ct && ownNumber % 2 == 1 && IsMinority(room, Team.Tr))
            return null;   // the others are enough to guard both sites
        if (Now > leavesAt)
            TakeOtherPosts();
        Vector3 place = own.Team == Team.Ct ? FindDefence() : FindAttack(own, room);
        if (MustStay || Vector3.Distance(place, own.Transform.Position) > AtPost)
            leavesAt = Now + secondsAtPost;
        return place;
    }

    /// <summary>From one way by which enemies may come to the next.</summary>
    public override Vector3? FindView(PlayerController own)
    {
        if (plannedRound == 0 || !random.Chance(WatchingChance))
            return null;
        Vector3 place = own.Transform.Position, enemies = own.Team == Team.Ct ? ways.TrStart : ways.CtStart;
        watched = (watched + 1) % 4;
        return ways.FindView(place, watched switch { 0 => enemies, 1 => ways.Middle, 2 => places[0], _ => places[1] }) ?? ways.FindView(place, enemies);
    }

    /// <summary>Who guards the bomb hears that somebody is at it. Who is at it looks up when they know of an enemy.</summary>
    public override Vector3? FindFocus(PlayerController own, bool knowsOfEnemy)
    {
        if (!BombManager.Exists || BombManager.Instance is not { IsPlanted: true, IsDone: false } bomb)
            return null;
        bool sees = (bomb.IsLocalSapper && !knowsOfEnemy) || (own.Team == Team.Tr && bomb.IsSapperAlive && LevelWays.IsInSight(own.Transform.Position, bomb.BombPosition));
        return sees ? bomb.BombPosition : null;
    }

    public override void Act(PlayerController own, PlayerController? enemy, ref PlayerInput input) => BombHands.Work(own, enemy, ref input);

    void Plan(PlayerController own, RelayRoom room)
    {
        plannedRound = room.GetRoundNumber();
        plan = RoundPlan.Of(room, own.Team);
        int number = ownNumber = room.Players.PlayersOfTeam(own.Team).Count(player => player.ActorNumber < own.OwnerId);
        hasGathered = false;
        postNumber = (number / 2) + (number % 2 * 3) + plannedRound;
        for (int i = 0; i < places.Length; i++)
            places[i] = guards.FindPlaceIn(sites[i].ZoneBounds);
        FindPosts(own.Team);

        ownSite = (number + plan.Site) % 2;
        secondsToDecide = random.Range(0.3f, 2.5f);
        bombPost = null;
    }

    void FindPosts(Team side)
    {
        for (int i = 0; i < places.Length; i++)
            posts[i] = guards.FindPost(sites[i].ZoneBounds.Centre with { Y = places[i].Y }, side.Opposite(), postNumber);
        meeting = guards.FindPost(ways.Middle, side.Opposite(), postNumber, FarthestMeeting);
    }

    void TakeOtherPosts()
    {
        const int tries = 3;
        secondsAtPost = random.Range(LeastSecondsAtPost, MostSecondsAtPost);
        leavesAt = Now + secondsAtPost;
        Team side = game.LocalPlayer!.Team;
        for (int i = 0; i < tries; i++)
        {
            postNumber++;
            FindPosts(side);
            if (!IsFriendAt(posts[ownSite]) && !IsFriendAt(meeting))
                return;
        }

        static bool IsFriendAt(Vector3 place)
        {
            foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
            {
                if (other.Health > 0 && other.Team.IsOwn() && Vector3.Distance(other.Transform.Position, place) < OfFriend)
                    return true;
            }

            return false;
        }
    }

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
        if (!hasGathered && (led != null || HasGathered(room, attack)))
        {
            hasGathered = true;
            int before = isBomber ? 2 : plan.HasFlank ? ownNumber / 2 : ownNumber;   // somebody goes ahead of the bomb
            entersAt = led != null || HasLoss(room, Team.Tr) ? Now : Now + (before * BetweenEntries);
        }

        if (hasGathered && Now >= entersAt)
            return isBomber ? places[target] : posts[target];
        ImmutableArray<Vector3> gathering = ownNumber % 2 == 0 || !plan.HasFlank || isBomber ? attack.Shortest : attack.Other;
        return gathering[ownNumber / 2 % gathering.Length];
    }

    bool HasGathered(RelayRoom room, AttackWays attack)
    {
        if (MustStay)
            return false;
        if (Now - room.GetStateStartTime() > SecondsOfWait() + LongestGathering || HasLoss(room, Team.Tr))
            return true;
        foreach (PlayerController friend in PlayerManager.Instance.RemotePlayers)
        {
            if (friend.Team == Team.Tr && friend.OwnerPlayer?.IsSimulated() == true && !IsThere(friend))
                return false;
        }

        return game.LocalPlayer is { } own && IsThere(own);

        bool IsThere(PlayerController player) => IsNear(attack.Shortest, player.Transform.Position) || IsNear(attack.Other, player.Transform.Position);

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

    bool IsWaiting(RelayRoom room) => game.CurrentStateId == GameStateId.RoundRunning && Now - room.GetStateStartTime() < SecondsOfWait();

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

    /// <summary>Leaves its site when the other one is attacked, and its own not.</summary>
    Vector3 FindDefence()
    {
        if (Now < nextLook || !RadarManager.Exists || RadarManager.Instance.Viewer == null)
            return posts[ownSite];
        nextLook = Now + SecondsBetweenLooks;
        bool mustHelp = CountEnemies(places[1 - ownSite]) > CountEnemies(places[ownSite]);
        secondsToDecide -= mustHelp ? SecondsBetweenLooks : 0;
        if (secondsToDecide < 0)
        {
            ownSite = 1 - ownSite;
            secondsToDecide = random.Range(2f, 6f);
        }

        return posts[ownSite];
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

    Vector3 FindPlaceAtBomb(PlayerController own, BombManager bomb)
    {
        int site = Array.IndexOf(sites, bomb.BombSiteOfBomb);
        bool defuses = own.Team == Team.Ct && !bomb.IsDone && (bomb.IsLocalSapper || (!bomb.IsSapperAlive && IsNearest(own, bomb.BombPosition)));
        bool isLate = game.CurrentStateId == GameStateId.RoundEnding || bomb.DetonationTime - Now < (defuses ? SecondsToStop(own, bomb) : SecondsToFlee);
        if (!bomb.IsDone && !IsBeingStopped(bomb) && isLate)
            return places[1 - site];
        if (defuses)
            return bomb.BombPosition;
        if (MustFight && Now - bomb.DefuseStartTime > SecondsToFindSapper)
            return bomb.BombPosition;
        return bombPost ??= guards.FindPost(bomb.BombPosition, own.Team.Opposite(), postNumber);
    }

    /// <summary>Somebody defuses it, and began early enough.</summary>
    bool IsBeingStopped(BombManager bomb) =>
        bomb is { IsPlanted: true, IsDone: false, IsSapperAlive: true } && bomb.DefuseStartTime < bomb.DetonationTime - secondsToDefuse;

    /// <summary>For the way there and for the work, if nobody holds them up.</summary>
    double SecondsToStop(PlayerController own, BombManager bomb) =>
        (ways.MetresTo(ways.Map.Nearest(bomb.BombPosition), own.Transform.Position) / own.Movement.Settings.BaseSpeed) + secondsToDefuse;

    /// <summary>Of the side's bots. Nobody relies on people.</summary>
    static bool IsNearest(PlayerController own, Vector3 place)
    {
        float distance = Vector3.Distance(own.Transform.Position, place);
        foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
        {
            if (other.Team == own.Team && other.Health > 0 && other.OwnerPlayer?.IsSimulated() == true && Vector3.Distance(other.Transform.Position, place) < distance - 1)
                return false;
        }

        return true;
    }
}
