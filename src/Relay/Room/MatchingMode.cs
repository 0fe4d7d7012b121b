namespace Quorvane.Relay;

/// <summary>Which of several matching rooms a random join takes.</summary>
public enum MatchingMode : byte
{
    /// <summary>The fullest.</summary>
    FillRoom = 0,

    /// <summary>One after the other, so that players spread.</summary>
    SerialMatching = 1,
    RandomMatching = 2,
}
