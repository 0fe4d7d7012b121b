using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Tools;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.App.Simulations.Match;

/// <summary>A mode with rules so short that a simulated match of it ends after two or three minutes.</summary>
/// <param name="Seconds">About how long a match takes when nothing goes wrong.</param>
sealed record SimulatedMode(GameMode Mode, double Seconds)
{
    /// <summary>The modes that <c>--mode</c> knows. Name yours here as soon as it can be played.</summary>
    static readonly Dictionary<string, Func<SimulatedMode>> known = new(StringComparer.OrdinalIgnoreCase)
    {
        [PlainController.ModeName] = static () => new(PlainController.Mode, 100),
        [GameModeNames.Deathmatch] = static () => new(ShortDeathmatch(), 110),
        [GameModeNames.ArmsRace] = static () => new(ShortArmsRace(), 120),
        [GameModeNames.Defuse] = static () => new(ShortDefuse(), 150),
    };

    public static SimulatedMode Find(string name)
    {
        if (!known.TryGetValue(name, out Func<SimulatedMode>? make))
            throw new UsageException($"The simulation knows no mode \"{name}\". It knows: {string.Join(", ", known.Keys)}.");
        using var world = new World();
        using World.Scope scope = world.Enter();
        return make();
    }

    /// <summary>Two won rounds win.</summary>
    static GameMode ShortDefuse()
    {
        GameMode mode = GameModeResources.Load(GameModeNames.Defuse);
        return mode with
        {
            Settings = (DefuseSettings)mode.Settings with
            {
                WarmupTime = 8, StartingTime = 1, RoundStartingTime = 4, RoundRunningTime = 40, RoundEndingTime = 2, StatisticsTime = 2, RoundsCount = 3,
            },
        };
    }

    static GameMode ShortDeathmatch()
    {
        GameMode mode = GameModeResources.Load(GameModeNames.Deathmatch);
        return mode with { Settings = (DeathmatchSettings)mode.Settings with { DeathMatchDuration = 90, WinnersDuration = 2, StatisticsDuration = 2 } };
    }

    /// <summary>
    /// Two guns for the same slot, and a pistol. The knife at the end is left out: a bot may need minutes to come near enough to somebody
    /// with a gun.
    /// </summary>
    static GameMode ShortArmsRace()
    {
        GameMode mode = GameModeResources.Load(GameModeNames.ArmsRace);
        var rules = (ArmsRaceSettings)mode.Settings;
        ArmsRaceWeapon pistol = rules.Weapons.First(static weapon => weapon.Id.SlotIndexOf() == WeaponIds.PistolSlot);
        return mode with { Settings = rules with { Weapons = [.. rules.Weapons[..2], pistol], WinnersDuration = 2, StatisticsDuration = 2 } };
    }
}
