using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.App.Simulations.Match;

/// <summary>A mode with rules so short that a simulated match of it ends after two or three minutes; or with its own, for a look at real matches.</summary>
/// <param name="Seconds">About how long a match takes when nothing goes wrong.</param>
sealed record SimulatedMode(GameMode Mode, double Seconds)
{
    /// <summary>The modes that <c>--mode</c> knows. Name yours here as soon as it can be played.</summary>
    static readonly Dictionary<string, (Func<GameMode> MakeShort, double ShortSeconds, double WholeSeconds)> Known = new(StringComparer.OrdinalIgnoreCase)
    {
        [GameModeNames.Deathmatch] = (ShortDeathmatch, 110, 330),
        [GameModeNames.ArmsRace] = (ShortArmsRace, 120, 480),
        [GameModeNames.Defuse] = (ShortDefuse, 150, 900),
    };

    /// <param name="isWhole">With the rules that players know.</param>
    public static SimulatedMode Find(string name, bool isWhole = false)
    {
        if (!Known.TryGetValue(name, out var mode))
            throw new UsageException($"The simulation knows no mode \"{name}\". It knows: {string.Join(", ", Known.Keys)}.");
        using var world = new World();
        using World.Scope scope = world.Enter();
        GameMode made = mode.MakeShort();
        return isWhole ? new SimulatedMode(GameModeResources.Load(made.Name), mode.WholeSeconds) : new SimulatedMode(made, mode.ShortSeconds);
    }

    /// <summary>Two won rounds win.</summary>
    static GameMode ShortDefuse() => GameModeResources.Load(GameModeNames.Defuse).With(static (DefuseSettings rules) => rules with
    {
        WarmupTime = 8, StartingTime = 1, RoundStartingTime = 4, RoundRunningTime = 40, RoundEndingTime = 2, StatisticsTime = 2, RoundsCount = 3,
    });

    static GameMode ShortDeathmatch() => GameModeResources.Load(GameModeNames.Deathmatch).With(static (DeathmatchSettings rules) => rules with
    {
        DeathMatchDuration = 90, WinnersDuration = 2, StatisticsDuration = 2,
    });

    /// <summary>
    /// Two guns for the same slot, and a pistol. The knife at the end is left out: a bot may need minutes to come near enough to somebody
    /// with a gun.
    /// </summary>
    static GameMode ShortArmsRace() => GameModeResources.Load(GameModeNames.ArmsRace).With(static (ArmsRaceSettings rules) => rules with
    {
        Weapons = [.. rules.Weapons[..2], rules.Weapons.First(static weapon => weapon.Id.SlotIndexOf() == WeaponIds.PistolSlot)],
        WinnersDuration = 2,
        StatisticsDuration = 2,
    });
}
