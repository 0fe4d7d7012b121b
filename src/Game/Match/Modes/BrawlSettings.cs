namespace Quorvane.Zandrove.Match;

/// <summary>The rules that all modes of a <see cref="BrawlController"/> have. Times in seconds.</summary>
public abstract record BrawlSettings : ModeSettings
{
    [AtLeast(0)]
    public required float WarmupDuration { get; init; }

    [AtLeast(0)]
    public required float StartingDuration { get; init; }

    [AtLeast(0)]
    public required float WinnersDuration { get; init; }

    [AtLeast(0)]
    public required float StatisticsDuration { get; init; }

    /// <summary>How long the dead wait for their next life.</summary>
    [AtLeast(0)]
    public required float RespawnTime { get; init; }
}
