namespace Quorvane.Zandrove;

/// <summary>The side a player plays on.</summary>
public enum Team : byte
{
    None = 0,
    Tr = 1,
    Ct = 2,
}

public static class TeamExtensions
{
    /// <summary>The other side. A player without a side has no opponents: asking for them is a mistake.</summary>
    public static Team Opposite(this Team team) => team switch
    {
        Team.Tr => Team.Ct,
        Team.Ct => Team.Tr,
        _ => throw new ArgumentException($"{team} has no opposite side."),
    };
}
