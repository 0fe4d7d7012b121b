namespace Quorvane.Zandrove;

/// <summary>The sounds of the interface, as names of clips.</summary>
[DataIn("data/settings/ViewAudioClips")]
public sealed record ViewAudioClips
{
    public required string ClickClip { get; init; }

    public required string RewardClip { get; init; }
}
