using System.Collections.Concurrent;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Tools;

/// <summary>All pages of the gallery, in groups. Each is also a scene of its own, called "Gallery" and its name.</summary>
public static class GalleryPages
{
    /// <summary>The group of parts and widgets, without a game around them.</summary>
    public const string Kit = "Kit";

    /// <summary>The look itself. Its scene is called "Gallery" only.</summary>
    public const string First = "Look";

    const string Prefix = "Gallery";

    [SharedByWorlds("Filled at start-up.")]
    static readonly ConcurrentDictionary<string, string> GroupsByPage = new();

    public static IEnumerable<string> Names => GroupsByPage.Keys.Order(StringComparer.Ordinal);

    /// <summary>The kit first, the others by their names.</summary>
    public static IEnumerable<IGrouping<string, string>> Groups =>
        Names.GroupBy(static page => GroupsByPage[page]).OrderBy(static group => group.Key != Kit).ThenBy(static group => group.Key, StringComparer.Ordinal);

    public static string SceneOf(string page) => page == First ? Prefix : $"{Prefix} {page}";

    /// <summary>Whether a scene is a page. Pages bring their own services and their own relay along.</summary>
    public static bool Has(string scene) => Names.Any(page => SceneOf(page) == scene);

    /// <exception cref="ArgumentException">Another group has a page of this name.</exception>
    public static void Register(string group, string page, Action build)
    {
        if (GroupsByPage.GetOrAdd(page, group) is var other && other != group)
            throw new ArgumentException($"The gallery has a page \"{page}\" already, among those of {other}.", nameof(page));
        Scenes.Register(SceneOf(page), _ => build());
    }
}
