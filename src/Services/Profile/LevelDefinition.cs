using Quorvane.Data;

namespace Quorvane.Zandrove.Profile;

/// <summary>One rank that players reach.</summary>
public sealed record LevelDefinition
{
    /// <summary>Names its picture.</summary>
    [NotEmpty]
    public required string Icon { get; init; }

    [NotEmpty]
    public required string Name { get; init; }
}
