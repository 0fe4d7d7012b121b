using Quorvane.Engine;

namespace Quorvane.Zandrove.Matchmaking;

/// <summary>
/// Rooms in which no match began, by name. Whoever made one may go on holding it open, and every search would find it again: a search that
/// lands there leaves at once.
/// </summary>
static class SpoiltRooms
{
    static readonly Slot<HashSet<string>> Names = new(static () => []);

    public static void Note(string name) => Names.Value!.Add(name);

    public static bool Contains(string name) => Names.Value!.Contains(name);
}
