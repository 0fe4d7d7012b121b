namespace Quorvane.Backend;

/// <summary>A rule says no. Nothing was changed.</summary>
public sealed class RefusedException(Refusal reason) : Exception($"Refused: {reason}.")
{
    public Refusal Reason => reason;
}

/// <summary>Reads like the rule that it guards.</summary>
static class Demand
{
    public static void That(bool met, Refusal otherwise)
    {
        if (!met)
            throw new RefusedException(otherwise);
    }

    /// <summary>Text from players keeps every character; only its length has a limit.</summary>
    public static void Text(string text, int most, int least = 1) => That(text.Length >= least && text.Length <= most, Refusal.Invalid);

    public static T Found<T>(T? thing)
        where T : class => thing ?? throw new RefusedException(Refusal.Unknown);
}
