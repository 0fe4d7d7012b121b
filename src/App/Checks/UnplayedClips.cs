using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;
using Quorvane.Engine;
using Quorvane.Zandrove.Inventory;

namespace Quorvane.Zandrove.App.Checks;

/// <summary>Finds clips that the game brings along and never lets hear.</summary>
static class UnplayedClips
{
    const string Folder = "sounds";
    const string Ending = ".ogg";

    public static IEnumerable<string> Find()
    {
        string[] names = [.. NamesInData(), .. NamesInCode()];
        string[] unplayed = [.. Assets.Files(Folder, Ending).Select(static file => file[(Folder.Length + 1)..^Ending.Length]).Where(clip => !names.Any(name => IsNamed(clip, name)))];
        return unplayed.Length == 0 ? [] : [$"nothing plays {string.Join(", ", unplayed)}; name them in data files or in code, or take them out of content/sounds."];
    }

    /// <summary>Code may put the end of a name together: <c>interface/won_</c> and a rarity.</summary>
    static bool IsNamed(string clip, string name) => name == clip || (name.EndsWith('_') && clip.StartsWith(name, StringComparison.Ordinal));

    static IEnumerable<string> NamesInData() =>
    [
        .. SoundEvents.AllClips,
        .. SoundFile.Load().Sounds.SelectMany(static kit => Enum.GetValues<Effects.RoundMusicKind>().Select(kit.ClipOf)).OfType<string>(),
        .. Assets.Files("data/settings/ViewAudioClips", ".json").Select(static file => DataFile.Read<ViewAudioClips>(file))
            .SelectMany(static clips => typeof(ViewAudioClips).GetProperties().Select(clip => clip.GetValue(clips)).OfType<string>()),
    ];

    /// <summary>All texts that stand in the game's code.</summary>
    static IEnumerable<string> NamesInCode()
    {
        using var file = new PEReader(File.OpenRead(typeof(GameScenes).Assembly.Location));
        MetadataReader reader = file.GetMetadataReader();
        for (UserStringHandle text = MetadataTokens.UserStringHandle(1); !text.IsNil; text = reader.GetNextHandle(text))
        {
            if (reader.GetUserString(text) is { } name && name.Contains('/', StringComparison.Ordinal))
                yield return name;
        }
    }
}
