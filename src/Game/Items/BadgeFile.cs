/*
 * Reads the badges from their data file, indexes them by Id for lookups, and reports those whose
 * picture is missing from the assets.
 */
using System.Collections.Frozen;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Inventory;

/// <summary>All badges there are.</summary>
[DataIn(Path)]
public sealed record BadgeFile
{
    public const string Path = "data/badges.json";

    [NotEmpty]
    public required BadgeDefinition[] Badges { get; init; }

    /// <summary>
    /// Built at the first read and then kept; two badges with the same Id make that read throw.
    /// </summary>
    public FrozenDictionary<int, BadgeDefinition> ById => field ??= Badges.ToFrozenDictionary(badge => badge.Id);

    public static BadgeFile Load() => Assets.Load<BadgeFile>(Path);

    [DataCheck(Path)]
    public static IEnumerable<string> FindProblems() => Load().Badges
        .Where(badge => !Assets.Exists($"pictures/items/{badge.Picture}.png"))
        .Select(badge => $"assets/{Path}: the badge {badge.Id} has no picture {badge.Picture}.png in assets/pictures/items.");
}
