namespace Quorvane.Zandrove.Match;

/// <summary>What decided a round.</summary>
public enum RoundEnd : byte
{
    /// <summary>A side had nobody left.</summary>
    EverybodyDown = 0,
    TimeIsUp = 1,
    BombDefused = 2,
    BombExploded = 3,
}
