using Quorvane.Relay;
using Quorvane.Zandrove.Match;

namespace Quorvane.Zandrove.Tools;

/// <summary>In the bomb mode, the player's money keeps its limits, and changes only by what the mode pays and by the prices of guns that came.</summary>
sealed class MoneyWatch : MatchWatch
{
    const double SecondsToSettle = 5;

    /// <summary>In one frame.</summary>
    const int MostRewards = 3;

    int? last;
    int[] amounts = [];

    public override string? FindFault(float seconds)
    {
        if (GameController.Instance is not DefuseController { Settings: DefuseSettings rules } game)
            return null;
        if (amounts.Length == 0)
            amounts = FindAmounts(rules);
        RelayPlayer player = GameController.LocalRoomPlayer;
        int money = player.GetMoney();
        int before = last ?? money;
        last = money;
        if (money < 0 || money > rules.MaxMoney)
            return $"The player has ${money}.";

        // What the player's client wrote while the line was lost is taken back. A gun may be bought in the frame in which the money begins anew.
        if (money == before || money == rules.StartMoney || money == rules.MaxMoney || !Conditions.IsCalm(player.ActorNumber, SecondsToSettle))
            return null;
        int change = money - before;
        bool isExplained = IsSum(change, MostRewards)
            || game.LocalWeaponParameters().Any(gun => IsSum(change + gun.Cost, MostRewards) || money + gun.Cost == rules.StartMoney);
        return isExplained ? null : $"The player's money went from ${before} to ${money} in state {game.CurrentStateId}, which nothing explains.";
    }

    static int[] FindAmounts(DefuseSettings rules)
    {
        var losses = new List<int>();
        for (int streak = 1; losses.Count == 0 || losses[^1] < rules.MaxLossReward; streak++)
            losses.Add(Math.Min(rules.MaxLossReward, rules.LossReward + (rules.ConsecutiveLossReward * (streak - 1))));
        return
        [
            .. losses, rules.WinTeamReward, rules.BombPlantReward, rules.BombDefusedReward,
            .. rules.GunTypeRewards.Select(static reward => reward.RewardMoney), .. rules.WeaponIdRewards.Select(static reward => reward.RewardMoney),
        ];
    }

    bool IsSum(int money, int most)
    {
        if (money == 0)
            return true;
        foreach (int amount in amounts)
        {
            if (most > 0 && amount > 0 && amount <= money && IsSum(money - amount, most - 1))
                return true;
        }

        return false;
    }
}
