namespace Quorvane.Zandrove.Tools;

/// <summary>What a simulated match does to its players, for rules that only hold where no line is lost.</summary>
public sealed class MatchConditions
{
    readonly Dictionary<int, double> lastTrouble = [];

    /// <summary>The actor number of a player whose client is a changed one, or 0. What others say of them is no fault.</summary>
    public int Cheat { get; set; }

    /// <summary>How much longer than over good lines news may take: some of it must be sent again and again.</summary>
    public float Slowness { get; init; } = 1;

    /// <summary>Seconds since the match began.</summary>
    public double Time { get; set; }

    /// <summary>The player's line is down in this moment.</summary>
    public void NoteTrouble(int actorNumber) => lastTrouble[actorNumber] = Time;

    /// <summary>The player's line has worked for some seconds.</summary>
    public bool IsCalm(int actorNumber, double seconds) => !lastTrouble.TryGetValue(actorNumber, out double last) || Time - last > seconds;
}
