namespace Quorvane.Zandrove.Match;

/// <summary>What a side has won.</summary>
public enum Victory
{
    Round,

    /// <summary>And with it the match.</summary>
    LastRound,

    Match,
}
