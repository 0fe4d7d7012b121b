using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>What players' animators play, and what of it their copies follow: <c>assets/data/player/body-animation.json</c>.</summary>
[DataIn(PlayerBodyAnimConfig.Path)]
public sealed record PlayerBodyAnimConfig
{
    public const string Path = "data/player/body-animation.json";

    /// <summary>The animator of whole characters.</summary>
    [NotEmpty]
    public required string CharacterAnimator { get; init; }

    /// <summary>The same layers, states and parameters with clips for first-person arms.</summary>
    [NotEmpty]
    public required string ArmsAnimator { get; init; }

    /// <summary>Named transitions that copies fade as the owner does.</summary>
    public AnimatorTransition[] TransitionList { get; init; } = [];

    /// <summary>Numbers that each client works out by itself.</summary>
    public string[] NonSyncParameters { get; init; } = [];

    /// <summary>States that characters show in place of those of the arms.</summary>
    public StateRemap[] StateRemapper { get; init; } = [];

    /// <summary>States that a copy enters and leaves by its own parameters.</summary>
    public string[] ExcludedStates { get; init; } = [];

    public required GaitSet Gaits { get; init; }
}

public sealed record StateRemap
{
    public required string FromState { get; init; }

    public required string ToState { get; init; }

    public int FromStateHash => field != 0 ? field : field = Animator.Hash(FromState);

    public int ToStateHash => field != 0 ? field : field = Animator.Hash(ToState);
}
