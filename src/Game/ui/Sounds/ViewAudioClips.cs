namespace Quorvane.Zandrove;

/// <summary>The sounds of the interface, as paths of plain clips.</summary>
public sealed record ViewAudioClips
{
    public required string ClickClip { get; init; }

    public required string RewardClip { get; init; }
}
