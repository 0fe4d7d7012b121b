/*
 * Reads the music kits from their data file, indexes them by Id, and reports clips and pictures
 * that are missing.
 */
using System.Collections.Frozen;
using Quorvane.Engine;
using Quorvane.Zandrove.Effects;

namespace Quorvane.Zandrove.Inventory;

/// <summary>All music kits there are.</summary>
[DataIn(Path)]
public sealed record SoundFile
{
    public const string Path = "data/music.json";

    [NotEmpty]
    public required SoundDefinition[] Sounds { get; init; }

    /// <summary>
    /// Filled once, at the first read, which throws if two kits share an Id.
    /// </summary>
    public FrozenDictionary<int, SoundDefinition> ById => field ??= Sounds.ToFrozenDictionary(sound => sound.Id);

    public static SoundFile Load() => Assets.Load<SoundFile>(Path);

    /// <summary>
    /// Looks for a clip per RoundMusicKind and then the picture, so one kit can bring several
    /// lines.
    /// </summary>
    [DataCheck(Path)]
    public static IEnumerable<string> FindProblems() =>
        from sound in Load().Sounds
        from file in Enum.GetValues<RoundMusicKind>().Select(kind => SoundClip.PathOf(sound.ClipOf(kind)!)).Append(sound.PicturePath)
        where !Assets.Exists(file)
        select $"assets/{Path}: \"{sound.Name}\" lacks assets/{file}; make it with content/build.";
}
