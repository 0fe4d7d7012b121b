using Quorvane.Data;

namespace Quorvane.Backend;

public enum StatisticKind
{
    Int = 0,
    Float = 1,

    /// <summary>A running average, to which samples of a known duration are added.</summary>
    Average = 2,
}

/// <summary>What is counted for each player: <c>assets/data/backend/statistics.json</c>.</summary>
public sealed record StatisticsData
{
    [NotEmpty]
    public required IReadOnlyList<StatisticData> Statistics { get; init; }

    /// <summary>Counted in each mode, as <c>mode_name</c>.</summary>
    public IReadOnlyList<string> OfMode { get; init; } = [];

    /// <summary>Counted for each weapon in each mode, as <c>gun_mode_weapon_name</c>.</summary>
    public IReadOnlyList<string> OfWeapon { get; init; } = [];

    public IReadOnlyList<string> Modes { get; init; } = [];

    public IReadOnlyList<string> Weapons { get; init; } = [];

    internal IEnumerable<StatisticData> All =>
    [
        .. Statistics,
        .. Modes.SelectMany(_ => OfMode, (mode, name) => new StatisticData { Name = $"{mode}_{name}" }),
        .. Modes.SelectMany(_ => Weapons, (mode, weapon) => $"gun_{mode}_{weapon}")
            .SelectMany(_ => OfWeapon, (gun, name) => new StatisticData { Name = $"{gun}_{name}" }),
    ];
}

public sealed record StatisticData
{
    [NotEmpty]
    public required string Name { get; init; }

    public StatisticKind Kind { get; init; }

    /// <summary>For averages: a sample of this duration replaces everything before it.</summary>
    [AtLeast(0)]
    public float Window { get; init; }

    /// <summary>Counted by the server alone; what clients store under the name is ignored.</summary>
    public bool OfServer { get; init; }
}
