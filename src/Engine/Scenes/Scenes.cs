using System.Collections.Concurrent;

namespace Quorvane.Engine;

/// <summary>The scenes that a world can load, by name. Register them before the first world loads one.</summary>
public static class Scenes
{
    [SharedByWorlds("Filled at start-up.")]
    static readonly ConcurrentDictionary<string, Func<Scene, IEnumerator<float>?>> Builders = new();

    public static IEnumerable<string> Names => Builders.Keys.Order();

    /// <summary>Registers a builder that makes all of a scene's objects in one call.</summary>
    public static void Register(string name, Action<Scene> build) => Builders[name] = scene =>
    {
        build(scene);
        return null;
    };

    /// <summary>Registers a builder that works over several frames and tells its progress from 0 to 1 after each piece.</summary>
    public static void Register(string name, Func<Scene, IEnumerator<float>> build) => Builders[name] = build;

    public static bool IsRegistered(string name) => Builders.ContainsKey(name);

    internal static Func<Scene, IEnumerator<float>?> BuilderOf(string name) => Builders.GetValueOrDefault(name)
        ?? throw new ArgumentException($"There is no scene \"{name}\". There are: {string.Join(", ", Names)}.");
}
