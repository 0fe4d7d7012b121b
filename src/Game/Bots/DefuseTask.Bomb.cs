using System.Numerics;
using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Bots;

/// <summary>What both sides do as long as the bomb ticks.</summary>
sealed partial class DefuseTask
{
    /// <summary>Enough to get out of the bomb's reach, and no more than that: who left earlier left it to whoever came to defuse it at the last moment.</summary>
    const double SecondsToFlee = 4.7;

    /// <summary>Whoever guards the bomb, hears it defused and sees nobody after so long, goes there: something hides them.</summary>
    const double SecondsToFindSapper = 1;

    /// <summary>For the fight around the bomb, if it is to be defused afterwards.</summary>
    const double SecondsToClear = 8;

    /// <summary>Who goes to the bomb at the last moment has so much time left for what holds them up.</summary>
    const double SecondsToSpare = 3;

    /// <summary>Living defenders when the bomb was planted; 0 before that.</summary>
    int defendersAtPlant;

    /// <summary>Beside the planted bomb.</summary>
    Vector3? bombPost;

    Vector3 FindPlaceAtBomb(PlayerController own, BombManager bomb)
    {
        int site = Array.IndexOf(sites, bomb.BombSiteOfBomb);
        if (defendersAtPlant == 0)
        {
            defendersAtPlant = CountLiving(RelayNetwork.Client.Room!, Team.Ct);
            if (returnsAt == null)
                LeaveSite(site);   // they have the fuse's time for it now
        }

        bool defuses = own.Team == Team.Ct && !bomb.IsDone && (bomb.IsLocalSapper || (!bomb.IsSapperAlive && IsNearest(own, bomb.BombPosition)));
        bool isLate = game.CurrentStateId == GameStateId.RoundEnding || bomb.DetonationTime - Now < (defuses ? SecondsToStop(own, bomb) : SecondsToFlee);
        if (!bomb.IsDone && !IsBeingStopped(bomb) && (isLate || (own.Team == Team.Ct && SavesGun(own))))
            return places[1 - site];
        if (own.Team == Team.Ct && !bomb.IsDone && FindReturn(site, bomb.DetonationTime - SecondsToStop(own, bomb) - SecondsToSpare) is { } gathering)
            return gathering;
        if (defuses)
            return bomb.BombPosition;
        if (MustFight && Now - bomb.DefuseStartTime > SecondsToFindSapper)
            return bomb.BombPosition;
        return bombPost ??= guards.FindPost(bomb.BombPosition, own.Team.Opposite(), postNumber);
    }

    /// <summary>Whoever is left of those who went to the bomb, against too many, keeps a rifle for the next round.</summary>
    bool SavesGun(PlayerController own)
    {
        RelayRoom room = RelayNetwork.Client.Room!;
        return plan.GivesUp && own.Weaponry.CurrentWeapon?.Parameters.Cost >= RifleMoney && !BombManager.Instance.IsLocalSapper
            && CountLiving(room, Team.Ct) < defendersAtPlant && IsMinority(room, Team.Ct);
    }

    /// <summary>Somebody defuses it, and began early enough.</summary>
    bool IsBeingStopped(BombManager bomb) =>
        bomb is { IsPlanted: true, IsDone: false, IsSapperAlive: true } && bomb.DefuseStartTime < bomb.DetonationTime - secondsToDefuse;

    /// <summary>For the way there and for the work, if nobody holds them up.</summary>
    double SecondsToStop(PlayerController own, BombManager bomb) =>
        (ways.MetresTo(ways.Map.Nearest(bomb.BombPosition), own.Transform.Position) / own.Movement.Settings.BaseSpeed) + secondsToDefuse;
}
