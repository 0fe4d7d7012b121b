/*
 * Builds the search options once, in a world of their own that is gone afterwards, and shares them
 * between tests.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Matchmaking;

namespace Quorvane.Zandrove.Tests.Match.Matchmaking;

/// <summary>What players of these tests look for.</summary>
static class Searches
{
    /// <summary>
    /// Must stand above QuickDeathmatch: static initialisers run from top to bottom, and that one
    /// copies this.
    /// </summary>
    public static SearchGameOptions Deathmatch { get; } = CreateDeathmatch();

    /// <summary>Without waiting for a second player.</summary>
    public static SearchGameOptions QuickDeathmatch { get; } = Deathmatch with { SkipPlayerWait = true };

    static SearchGameOptions CreateDeathmatch()
    {
        using var world = new World();
        using World.Scope scope = world.Enter();
        return new SearchGameOptions(GameModeResources.Load(GameModeNames.Deathmatch)) { Levels = [LevelCatalog.Get("square")] };
    }
}
