namespace Quorvane.Zandrove.Player;

/// <summary>How a copy's clock follows its owner's. All in seconds.</summary>
public sealed record PlaybackClockSettings
{
    /// <summary>A clock that is further off than this jumps.</summary>
    public float SnapThreshold { get; init; } = 0.5f;

    /// <summary>So much is hardly corrected: updates never arrive evenly.</summary>
    public float DeadZone { get; init; } = 0.06f;

    /// <summary>
    /// The part of a small error that a second corrects. Without it the clock would stay ahead for ever when the first
    /// update came quickly, and run out of updates.
    /// </summary>
    public float DriftRate { get; init; } = 0.5f;

    /// <summary>What a second corrects at most.</summary>
    public float CorrectionSpeed { get; init; } = 5;

    /// <summary>How far behind the clock the state is shown, so that a later one is usually there already.</summary>
    public float Delay { get; init; } = 0.1f;
}
