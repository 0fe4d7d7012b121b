using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>
/// Plays the bomb mode: attackers take the bomb to one site together and guard it there, defenders wait at both, and go where it
/// ticks. Before it goes off, everybody runs from it who can't defuse it any more.
/// </summary>
sealed class DefuseTask(DefuseController game, WorldRandom random) : BotTask
{
    /// <summary>Below this there are no rifles.</summary>
    const int RifleMoney = 1950;
    const float SavingChance = 0.4f;

    /// <summary>Enough to get out of the bomb's reach.</summary>
    const double SecondsToFlee = 7;

    /// <summary>A bit for each round: nobody can guess the next one from the last.</summary>
    const int Targets = 0b0110_1001_1011_0010;

    readonly BombSite[] sites = [.. World.Current.FindComponents<BombSite>()];

    /// <summary>Where it stands in each site in this round.</summary>
    readonly Vector3[] posts = new Vector3[2];
    int plannedRound;

    /// <summary>One of the best that it can pay, or nothing, to have a rifle in the next round.</summary>
    public override void Buy(GameController game, WorldRandom random)
    {
        if (game.LocalPlayer is not { } own || !own.Weaponry.IsSlotFree(WeaponIds.PrimarySlot))
            return;
        WeaponParameters[] guns = [.. game.WeaponParametersTable.Where(game.CanBuy).OrderByDescending(static gun => gun.Cost).Take(3)];
        if (guns.Length > 0 && (guns[0].Cost >= RifleMoney || !random.Chance(SavingChance)))
            game.Buy(guns[random.Range(0, guns.Length)]);
    }

    public override Vector3? FindPlace(PlayerController own)
    {
        if (game.CurrentStateId is not (GameStateId.RoundStarting or GameStateId.RoundRunning or GameStateId.BombPlanted) || !BombManager.Exists)
            return null;
        int round = RelayNetwork.Client.Room!.GetRoundNumber();
        if (round != plannedRound)
            Plan(round);
        BombManager bomb = BombManager.Instance;
        if (bomb.IsPlanted)
        {
            int site = Array.IndexOf(sites, bomb.BombSiteOfBomb);
            if (!bomb.IsDone && bomb.DetonationTime - RelayNetwork.Client.ServerTime < SecondsToFlee)
                return posts[posts.Length - 1 - site];
            return own.Team == Team.Ct ? bomb.BombPosition : posts[site];
        }

        if (own.Team == Team.Ct)
            return posts[(own.OwnerId + round) % posts.Length];
        return FindLostBomb() ?? posts[ChooseTarget(round)];
    }

    public override void Act(PlayerController own, PlayerController? enemy, ref PlayerInput input) => BombHands.Work(own, enemy, ref input);

    /// <summary>All attackers choose the same site without a word.</summary>
    static int ChooseTarget(int round) => (Targets >> (round % 16)) & 1;

    static Vector3? FindLostBomb()
    {
        if (!WeaponDropManager.Exists)
            return null;
        IReadOnlyList<WeaponDropController> drops = WeaponDropManager.Instance.Drops;
        for (int i = 0; i < drops.Count; i++)
        {
            if (drops[i].WeaponId == WeaponId.Bomb)
                return drops[i].Transform.Position;
        }

        return null;
    }

    void Plan(int round)
    {
        const float inner = 0.7f;
        plannedRound = round;
        for (int i = 0; i < posts.Length; i++)
        {
            Bounds box = sites[i].ZoneBounds;
            posts[i] = box.Centre + new Vector3(random.Range(-0.5f, 0.5f) * box.Size.X * inner, -box.Size.Y / 2, random.Range(-0.5f, 0.5f) * box.Size.Z * inner);
        }
    }
}
