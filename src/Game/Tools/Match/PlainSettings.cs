using System.Diagnostics.CodeAnalysis;
using Quorvane.Zandrove.Match;

namespace Quorvane.Zandrove.Tools;

/// <summary>The rules of <see cref="PlainController"/>. Times in seconds, short enough for a simulated match.</summary>
public sealed record PlainSettings : BrawlSettings
{
    [SetsRequiredMembers]
    public PlainSettings()
    {
        MaxPlayers = 10;
        RewardDuration = RewardMinPlayTime = NextLevelVotingDuration = WaitForNextGameTime = 1;
        MaxSessionId = 1;
        WarmupDuration = 15;
        StartingDuration = WinnersDuration = StatisticsDuration = 2;
        RespawnTime = 1.5f;
    }

    public float RunningDuration { get; init; } = 90;

    public float UntouchableDuration { get; init; } = 2;
}
