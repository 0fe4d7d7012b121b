namespace Quorvane.Zandrove.Bots;

/// <summary>How well a bot plays. Angles in degrees, times in seconds.</summary>
public sealed record BotSkill
{
    /// <summary>From the sight of an enemy to the first move of the hand.</summary>
    [Above(0)]
    public required float ReactionSeconds { get; init; }

    /// <summary>Which part of a turn is done in a second, if it went on as it began.</summary>
    [Above(0)]
    public required float TurnRate { get; init; }

    [Above(0)]
    public required float MostDegreesPerSecond { get; init; }

    /// <summary>How far the first look at an enemy misses.</summary>
    [AtLeast(0)]
    public required float FirstErrorDegrees { get; init; }

    /// <summary>Until two thirds of that are mended.</summary>
    [Above(0)]
    public required float SettlingSeconds { get; init; }

    /// <summary>What remains: nobody holds still.</summary>
    [AtLeast(0)]
    public required float SteadyErrorDegrees { get; init; }

    /// <summary>The aim follows a moving enemy so much later.</summary>
    [AtLeast(0)]
    public required float TrackingDelay { get; init; }

    /// <summary>Which part of its gun's climb the bot pulls down.</summary>
    [Between(0, 1)]
    public required float RecoilControl { get; init; }

    /// <summary>At a middle distance. Far away bursts are shorter.</summary>
    [Above(0)]
    public required float BurstSeconds { get; init; }

    [AtLeast(0)]
    public required float PauseSeconds { get; init; }

    /// <param name="share">0 for the first, 1 for the second.</param>
    public static BotSkill Between(BotSkill a, BotSkill b, float share) => new()
    {
        ReactionSeconds = float.Lerp(a.ReactionSeconds, b.ReactionSeconds, share),
        TurnRate = float.Lerp(a.TurnRate, b.TurnRate, share),
        MostDegreesPerSecond = float.Lerp(a.MostDegreesPerSecond, b.MostDegreesPerSecond, share),
        FirstErrorDegrees = float.Lerp(a.FirstErrorDegrees, b.FirstErrorDegrees, share),
        SettlingSeconds = float.Lerp(a.SettlingSeconds, b.SettlingSeconds, share),
        SteadyErrorDegrees = float.Lerp(a.SteadyErrorDegrees, b.SteadyErrorDegrees, share),
        TrackingDelay = float.Lerp(a.TrackingDelay, b.TrackingDelay, share),
        RecoilControl = float.Lerp(a.RecoilControl, b.RecoilControl, share),
        BurstSeconds = float.Lerp(a.BurstSeconds, b.BurstSeconds, share),
        PauseSeconds = float.Lerp(a.PauseSeconds, b.PauseSeconds, share),
    };
}
