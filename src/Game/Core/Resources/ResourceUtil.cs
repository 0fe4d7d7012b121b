using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>Loads assets by path, and says clearly what is missing.</summary>
public static class ResourceUtil
{
    /// <summary>The folder that holds exactly one settings asset of each type.</summary>
    const string SettingsFolder = "data/settings";

    /// <summary>The asset at a path. There must be one.</summary>
    public static T LoadRequired<T>(string path)
        where T : class => Load<T>(path) ?? throw new ResourceNotFoundException(path);

    /// <summary>The asset at a path, or null. A file that is there and wrong still throws.</summary>
    public static T? Load<T>(string path)
        where T : class
    {
        ArgumentNullException.ThrowIfNull(path);
        return Assets.LoadIfExists<T>(path);
    }

    /// <summary>All data records of a type in a folder, by the alphabet of their names.</summary>
    public static T[] LoadAll<T>(string path)
        where T : class
    {
        ArgumentNullException.ThrowIfNull(path);
        return [.. Assets.Files(path, ".json").Select(Assets.Load<T>)];
    }

    /// <summary>The one settings asset of a type.</summary>
    public static T LoadSingle<T>()
        where T : class => LoadAll<T>($"{SettingsFolder}/{typeof(T).Name}") is [var single]
            ? single
            : throw new ResourceNotFoundException($"single {typeof(T).Name} in {SettingsFolder}/{typeof(T).Name}");

    /// <summary>One element, all equally likely, or the type's default for an empty sequence.</summary>
    public static T? RandomElement<T>(this IEnumerable<T> sequence)
    {
        ArgumentNullException.ThrowIfNull(sequence);
        IReadOnlyList<T> list = sequence as IReadOnlyList<T> ?? [.. sequence];
        return list.Count == 0 ? default : list[World.Current.Random.Range(0, list.Count)];
    }
}
