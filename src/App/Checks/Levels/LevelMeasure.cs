namespace Quorvane.Zandrove.App.Checks;

/// <summary>One figure of a level, what it may be, and where it comes from.</summary>
sealed record LevelMeasure(string Subject, float Value, string Unit, float? Least, float? Most, string Where)
{
    /// <summary>Rounded as it is shown.</summary>
    float Shown => MathF.Round(Value, 1);

    public bool IsFine => !(Shown < Least) && !(Shown > Most);

    public string Text => FormattableString.Invariant($"{Shown:0.#} {Unit}").TrimEnd();

    public string Wanted => (Least, Most) switch
    {
        ({ } least, { } most) => $"{least:0} to {most:0}",
        ({ } least, null) => $"at least {least:0}",
        (null, { } most) => $"at most {most:0}",
        _ => "",
    };
}
