using Quorvane.Relay;
using Quorvane.Vorn;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// Asks for what a match has earned the player beside the experience, and shows it to the others. The services decide what there is: a card of
/// somebody else is only what that player says.
/// </summary>
static class MatchRewards
{
    /// <summary>The services may be reached only when the player is in the next match: what was earned in this one is found before that.</summary>
    public static async Task Ask(GameController game)
    {
        if (FoxieVorn.Instance is not { } services)
            return;
        FoxieMessage? match = services.CurrentMatch;
        RewardKind[] reasons = FindReasons(game);
        if (await game.Experience!.BroughtLevel())   // without the experience there are no rewards
            reasons = [RewardKind.LevelUp];
        foreach (RewardKind kind in reasons)
        {
            if (await services.Report(new FoxieMessage(FoxieTypes.MatchReward), match) is not { } answer)
                continue;
            InventorySnapshot granted = Read(answer);
            AnalyticsReporter.ReportDrop(NameOf(kind), granted);
            Announce(granted, kind);
        }
    }

    /// <summary>Unless there is a new level, which is one reward in the place of all others.</summary>
    static RewardKind[] FindReasons(GameController game)
    {
        var reasons = new List<RewardKind>();
        RelayPlayer[] ranked = RelayNetwork.Client.Room!.GetRoster().PlayersWithTeam().SortByRank(game.PlayerRanking);
        if (ranked.Take(game.Settings.GoodGameDropPlaces).Any(static player => player.IsLocal))
            reasons.Add(RewardKind.GoodGame);
        if (game.PlayedSeconds >= game.Settings.RewardMinPlayTime)
            reasons.Add(RewardKind.DropInGame);
        return [.. reasons];
    }

    static string NameOf(RewardKind kind) => kind switch
    {
        RewardKind.LevelUp => AnalyticsReporter.LevelUpDrop,
        RewardKind.GoodGame => AnalyticsReporter.GoodGameDrop,
        _ => AnalyticsReporter.InGameDrop,
    };

    static InventorySnapshot Read(FoxieMessage answer)
    {
        var money = new ItemQuantities();
        if (answer.FindNumber("coins") is { } coins)
            money.SetAmount((int)CurrencyType.Coins, coins);
        return new InventorySnapshot(money, answer.FindText("item") is { } record ? [FoxieVorn.ParseInventoryItem(record)] : []);
    }

    static void Announce(InventorySnapshot granted, RewardKind kind)
    {
        int item = granted.HasItems ? granted.Items[0].Definition?.Id ?? 0 : 0;
        var reward = new RewardMessage(item, granted.Quantities.GetValueOrDefault((int)CurrencyType.Coins), Gold: 0, kind, IsVideoBonus: false);
        if (reward.HasReward && GameRpcHelper.Exists)
            GameRpcHelper.Instance.SendReward(reward);
    }
}
