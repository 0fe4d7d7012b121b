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
sealed partial class DefuseTask : BotTask
{
    /// <summary>Below this there are no rifles.</summary>
    const int RifleMoney = 1950;

    /// <summary>Who guards something looks where enemies may come from; now and then elsewhere.</summary>
    const float WatchingChance = 0.8f;

    /// <summary>Whoever has seen nobody from a place for so long takes another one: they stood like a post. Seconds there, and metres from it.</summary>
    const float LeastSecondsAtPost = 3.5f, MostSecondsAtPost = 6, AtPost = 2.5f;

    /// <summary>So long before a round runs, everybody looks where they will go.</summary>
    const double SecondsToGetReady = 1.5;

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

    /// <summary>In its side, from 0.</summary>
    int ownNumber;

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

    public override bool IsAboutToGo =>
        MustStay && Now - RelayNetwork.Client.Room!.GetStateStartTime() > ((DefuseSettings)game.Settings).RoundStartingTime - SecondsToGetReady;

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

    public override Vector3? FindPlace(PlayerController own) => FindGoal(own) is { } goal ? HasWorkAt(goal) ? goal : guards.FindFree(own, goal) : null;

    /// <summary>It must stand there, whoever else does.</summary>
    bool HasWorkAt(Vector3 place)
    {
        BombManager bomb = BombManager.Instance;
        return bomb.IsLocalBomber || (bomb.IsPlanted && place == bomb.BombPosition) || (WeaponDropManager.Exists && WeaponDropManager.Instance.Bomb?.Transform.Position == place);
    }

    Vector3? FindGoal(PlayerController own)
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
            TakeOtherPosts(own.Team);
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
        if (own.Team == Team.Ct && BombManager.Instance is { IsPlanted: true } bomb && ways.FindView(place, bomb.BombPosition) is { } approach)
            return approach;
        watched = (watched + 1) % 4;
        return ways.FindView(place, watched switch { 0 => enemies, 1 => ways.Middle, 2 => places[0], _ => places[1] }) ?? ways.FindView(place, enemies);
    }

    /// <summary>Who guards the bomb hears that somebody is at it. Who is at it looks up when they know of an enemy.</summary>
    public override Vector3? FindFocus(PlayerController own, bool knowsOfEnemy)
    {
        if (!knowsOfEnemy && own.Weaponry.CurrentWeapon is BombController { IsInProgress: true } && own.Aim.Work is { } work)
            return work;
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
        secondsToDecide = random.Range(1f, 4f);
        bombPost = null;
        lostSite = null;
        defendersAtPlant = 0;
    }

    void FindPosts(Team side)
    {
        for (int i = 0; i < places.Length; i++)
            posts[i] = guards.FindPost(sites[i].ZoneBounds.Centre with { Y = places[i].Y }, side.Opposite(), postNumber);
        meeting = guards.FindPost(ways.Middle, side.Opposite(), postNumber, FarthestMeeting);
    }

    void TakeOtherPosts(Team side)
    {
        const int tries = 3;
        secondsAtPost = random.Range(LeastSecondsAtPost, MostSecondsAtPost);
        leavesAt = Now + secondsAtPost;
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
