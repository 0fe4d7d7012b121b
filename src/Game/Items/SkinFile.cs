/*
 * Reads the skins from their data file and indexes them by Id.
 */
using System.Collections.Frozen;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Inventory;

/// <summary>All skins there are: <c>assets/data/skins.json</c>.</summary>
public sealed record SkinFile
{
    public const string Path = "data/skins.json";

    [NotEmpty]
    public required SkinDefinition[] Skins { get; init; }

    /// <summary>
    /// Made when first asked for, then kept; a repeated Id throws here.
    /// </summary>
    public FrozenDictionary<int, SkinDefinition> ById => field ??= Skins.ToFrozenDictionary(s => s.Id);

    public static SkinFile Load() => Assets.Load<SkinFile>(Path);
}
