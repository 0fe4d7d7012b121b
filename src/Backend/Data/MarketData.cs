using Quorvane.Data;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Backend;

/// <summary>
/// The market's limits, and what the test accounts offer and ask for on a server that only its own machine can reach, where there may be
/// nobody else to trade with: <c>assets/data/backend/market.json</c>. Prices are in gold.
/// </summary>
public sealed record MarketData
{
    /// <summary>The share of the price that the seller doesn't get.</summary>
    [Between(0, 0.9)]
    public required decimal CommissionRate { get; init; }

    /// <summary>Of one sale. All prices lie above it.</summary>
    [AtLeast(0.01)]
    public required decimal LeastCommission { get; init; }

    /// <summary>All prices lie below it.</summary>
    [Above(0)]
    public required decimal MostPrice { get; init; }

    /// <summary>How many of one thing a player can ask for.</summary>
    [Above(0)]
    public required int MostWanted { get; init; }

    public IReadOnlyList<SeedOffersData> Offers { get; init; } = [];

    public MarketLimits Limits => new(CommissionRate, LeastCommission, MostPrice, MostWanted);
}

/// <summary>What the test accounts, in turns, do with one kind of thing.</summary>
public sealed record SeedOffersData
{
    public required int Item { get; init; }

    /// <summary>One is on sale at each of these.</summary>
    public IReadOnlyList<decimal> Prices { get; init; } = [];

    /// <summary>How many somebody asks for.</summary>
    [AtLeast(0)]
    public int Wanted { get; init; }

    /// <summary>For each of those.</summary>
    public decimal Pays { get; init; }
}
