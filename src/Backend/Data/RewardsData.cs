using Quorvane.Data;

namespace Quorvane.Backend;

/// <summary>What the server gives, and for what: <c>assets/data/backend/rewards.json</c>. The names are what clients ask for.</summary>
public sealed record RewardsData
{
    public IReadOnlyDictionary<string, RewardData> Exchanges { get; init; } = new Dictionary<string, RewardData>();

    /// <summary>Where in the game a video can be watched.</summary>
    public IReadOnlyDictionary<string, RewardData> AdPlacements { get; init; } = new Dictionary<string, RewardData>();

    public IReadOnlyDictionary<string, RewardData> PromoCodes { get; init; } = new Dictionary<string, RewardData>();
}

public sealed record RewardData
{
    public AmountsData? Amounts { get; init; }

    /// <summary>Definitions of items that are given.</summary>
    public IReadOnlyList<int> Items { get; init; } = [];

    /// <summary>A case or box; one item is drawn by its odds.</summary>
    public int? Draws { get; init; }

    /// <summary>Definitions of items that are taken for it, one item for each.</summary>
    public IReadOnlyList<int> Takes { get; init; } = [];

    public AmountsData? Costs { get; init; }

    /// <summary>The total experience that it asks for. Starting over from 0 is part of the deal.</summary>
    [AtLeast(0)]
    public int Experience { get; init; }

    /// <summary>With how many kills the player must have helped so far. They keep that number.</summary>
    [AtLeast(0)]
    public int Assists { get; init; }

    /// <summary>How often a player can have it; 0 for no limit.</summary>
    [AtLeast(0)]
    public int Times { get; init; }

    /// <summary>A video or a match lasts so long at least: whoever asks again sooner asks twice for the same one.</summary>
    [AtLeast(0)]
    public int SecondsBetween { get; init; }
}
