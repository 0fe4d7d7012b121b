using System.Diagnostics.CodeAnalysis;
using Quorvane.Zandrove.Match;

namespace Quorvane.Zandrove.Tools;

/// <summary>The rules of <see cref="PlainController"/>. Times in seconds, short enough for a simulated match.</summary>
public sealed record PlainSettings : ModeSettings
{
    [SetsRequiredMembers]
    public PlainSettings()
    {
        MaxPlayers = 10;
        RewardDuration = RewardMinPlayTime = NextLevelVotingDuration = WaitForNextGameTime = 1;
        MaxSessionId = 1;
    }

    public float WarmupDuration { get; init; } = 15;

    public float StartingDuration { get; init; } = 2;

    public float RunningDuration { get; init; } = 90;

    public float WinnersDuration { get; init; } = 2;

    public float StatisticsDuration { get; init; } = 2;

    public float RespawnTime { get; init; } = 1.5f;

    public float UntouchableDuration { get; init; } = 2;
}
