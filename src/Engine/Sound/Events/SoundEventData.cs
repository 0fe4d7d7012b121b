namespace Quorvane.Engine;

/// <summary>How a sound event is made of clips. One entry of a file under <c>assets/data/sounds</c>.</summary>
public sealed record SoundEventData
{
    /// <summary>One of these is chosen at each start, not the same twice in a row.</summary>
    public string[] Clips { get; init; } = [];

    /// <summary>The parameter that chooses among <see cref="Variants"/>.</summary>
    public string? VariantParameter { get; init; }

    /// <summary>Other clips for some values of a parameter: steps on other ground, for example.</summary>
    public SoundVariant[] Variants { get; init; } = [];

    [Between(0, 4)]
    public float Volume { get; init; } = 1;

    /// <summary>Each start is up to this part louder or quieter.</summary>
    [Between(0, 1)]
    public float VolumeSpread { get; init; }

    [Between(0.25, 4)]
    public float Pitch { get; init; } = 1;

    /// <summary>Each start is up to this part higher or lower.</summary>
    [Between(0, 0.5)]
    public float PitchSpread { get; init; }

    /// <summary>Begins again at its end, until it is ended or stopped.</summary>
    public bool Loops { get; init; }

    /// <summary>Seconds until a start has its full loudness.</summary>
    [Between(0, 60)]
    public float FadeIn { get; init; }

    /// <summary>Seconds in which it fades when it is ended.</summary>
    [Between(0, 60)]
    public float FadeOut { get; init; }

    /// <summary>One of these sounds when it is ended while it is heard.</summary>
    public string[] Ending { get; init; } = [];

    /// <summary>Metres up to which the sound is at its full volume.</summary>
    [Above(0)]
    public float Near { get; init; } = 2;

    /// <summary>Metres from which it is not heard.</summary>
    [Above(0)]
    public float Far { get; init; } = 40;

    /// <summary>Decibels that each metre takes at 5 kHz, up to <see cref="MostDull"/>.</summary>
    [Between(0, 1)]
    public float DullPerMetre { get; init; }

    /// <summary>What is missing when a wall stands between the sound and the ears.</summary>
    public WallLoss Wall { get; init; } = new();

    /// <summary>Factors of the volume: for a parameter, the curve from its value to the factor.</summary>
    public Dictionary<string, Curve> VolumeBy { get; init; } = [];

    /// <summary>Factors of the pitch in the same form.</summary>
    public Dictionary<string, Curve> PitchBy { get; init; } = [];

    /// <summary>From afar all is equally dull.</summary>
    internal const float MostDull = 12;

    internal IEnumerable<string> AllClips => Clips.Concat(Variants.SelectMany(v => v.Clips)).Concat(Ending).Distinct();
}

/// <summary>What a wall takes away, in decibels.</summary>
public sealed record WallLoss
{
    [Between(0, 40)]
    public float Volume { get; init; } = 3;

    /// <summary>At 5 kHz, the volume included.</summary>
    [Between(0, 40)]
    public float Highs { get; init; } = 8;
}

/// <summary>Clips for a parameter's values from this one up to that of the next variant.</summary>
public sealed record SoundVariant
{
    public required float From { get; init; }

    [NotEmpty]
    public required string[] Clips { get; init; }
}
