using System.Collections.Immutable;

namespace Quorvane.Zandrove;

/// <summary>The modes by the names of their data files, which rooms and filters use too.</summary>
public static class GameModeNames
{
    public const string Deathmatch = "Deathmatch";
    public const string Defuse = "Defuse";
    public const string ArmsRace = "ArmsRace";

    /// <summary>In the order in which players choose among them.</summary>
    public static ImmutableArray<string> All { get; } = [Defuse, Deathmatch, ArmsRace];
}
