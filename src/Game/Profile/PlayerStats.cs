using Quorvane.Zandrove.Weapons;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Profile;

/// <summary>What the player has done in all their matches, as the services have counted it. Every read shows the latest.</summary>
public static class PlayerStats
{
    public static long Kills => Read(ProfileKeys.Kills);

    public static long Deaths => Read(ProfileKeys.Deaths);

    public static long Assists => Read(ProfileKeys.Assists);

    public static long Shots => Read(ProfileKeys.Shots);

    public static long Hits => Read(ProfileKeys.Hits);

    public static long Headshots => Read(ProfileKeys.Headshots);

    public static long MatchesPlayed => Read(ProfileKeys.Matches);

    public static TimeSpan PlayTime => TimeSpan.FromSeconds(Read(ProfileKeys.PlaySeconds));

    /// <summary>From 0 to 100, as for the others.</summary>
    public static float Accuracy => Percent(Hits, Shots);

    public static float HeadshotPercent => Percent(Headshots, Kills);

    /// <summary>0 for who has never died.</summary>
    public static float KillDeathRatio => Deaths < 1 ? 0 : Kills / (float)Deaths;

    public static long WeaponKills(WeaponId weapon) => ReadWeapon(weapon, 2);

    public static float WeaponAccuracy(WeaponId weapon) => Percent(ReadWeapon(weapon, 1), ReadWeapon(weapon, 0));

    static long Read(string key) => FoxieVorn.Instance?.Profile.GetNumber(key) ?? 0;

    /// <summary>Shots, hits, kills. A weapon that was never fired has no list.</summary>
    static long ReadWeapon(WeaponId weapon, int counter) =>
        FoxieVorn.Instance?.Profile.Get($"{ProfileKeys.Guns}/{(int)weapon}") is List<object?> counters && counter < counters.Count && counters[counter] is long value ? value : 0;

    static float Percent(long part, long whole) => whole < 1 ? 0 : Math.Min(100, part * 100f / whole);
}
