namespace Quorvane.Zandrove;

/// <summary>The sounds of the interface, as names of clips.</summary>
[DataIn("data/settings/ViewAudioClips")]
public sealed record ViewAudioClips
{
    public required string ClickClip { get; init; }

    /// <summary>The pointer reached something that can be clicked.</summary>
    public required string HoverClip { get; init; }

    /// <summary>Escape.</summary>
    public required string BackClip { get; init; }

    /// <summary>A dialog came, and went without an answer.</summary>
    public required string OpenClip { get; init; }

    public required string CloseClip { get; init; }

    public required string ErrorClip { get; init; }

    /// <summary>Money was spent.</summary>
    public required string BuyClip { get; init; }

    public required string RewardClip { get; init; }

    /// <summary>Somebody has written or asked something that can wait.</summary>
    public required string MessageClip { get; init; }

    /// <summary>Somebody waits for the player in a lobby.</summary>
    public required string InviteClip { get; init; }
}
