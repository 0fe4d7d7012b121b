namespace Quorvane.Zandrove.Weapons;

/// <summary>What a clip of the hands tells of the weapon in them. Times are shares of the clip.</summary>
sealed record HandlingNotes
{
    public Dictionary<ReloadAnimationEvent, float> Events { get; init; } = [];

    /// <summary>From when to when the left hand has the magazine.</summary>
    public float[][] MagazineInHand { get; init; } = [];

    /// <summary>From when to when there is none to be seen.</summary>
    public float[][] MagazineAway { get; init; } = [];

    /// <summary>When the hand has a single round.</summary>
    public float[][] RoundInHand { get; init; } = [];

    /// <summary>How far the bolt is back, from 0 to 1, over time. The weapon's own clip shows it.</summary>
    public float[][] Bolt { get; init; } = [];

    public float[] Footfalls { get; init; } = [];
}
