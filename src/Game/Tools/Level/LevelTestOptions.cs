using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>What a level is tested with.</summary>
public sealed record LevelTestOptions
{
    /// <summary>The level's folder.</summary>
    public string Level { get; init; } = "square";

    /// <summary>Everybody who gives the same text meets in one room.</summary>
    public string Version { get; init; } = "level-test";

    public string ServerAddress { get; init; } = "127.0.0.1";

    public int RelayPort { get; init; }

    /// <summary>None draws a side at every spawn.</summary>
    public Team Team { get; init; }

    /// <summary>None leaves the cameras alone.</summary>
    public ViewMode ViewMode { get; init; } = ViewMode.FPS;

    /// <summary>Watches the others in place of playing.</summary>
    public bool IsInspector { get; init; }

    public int MaxTeamSize { get; init; } = 10;

    /// <summary>What each life begins with, besides the knife.</summary>
    public WeaponId[] Weapons { get; init; } = [];

    /// <summary>Weapons can be dropped and picked up.</summary>
    public bool HasDrops { get; init; }

    /// <summary>There is a bomb for whoever claims it. The level needs bomb sites, and it can be dropped.</summary>
    public bool HasBomb { get; init; }

    /// <summary>Everybody may carry, plant and defuse it, whatever their side.</summary>
    public bool IsBombForAll { get; init; }
}
