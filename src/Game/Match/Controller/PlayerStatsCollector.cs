/*
 * Keeps a running tally for each gun from the match's events, and reports it once. OnCreated only
 * waits for the start; Begin then attaches the counters, so nothing before it is counted. Tell
 * sends the totals when the game ends or the component is destroyed, whichever comes first.
 */
using System.Globalization;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Websocket;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Match;

/// <summary>Counts what the local player does with each gun, and tells the services when the match ends. Add it before the match is set up.</summary>
public sealed class PlayerStatsCollector : Component, HitListener
{
    readonly Dictionary<WeaponId, GunStats> guns = [];
    bool hasBegun;

    public required GameController Game { get; init; }

    /// <summary>Only those that a gun's kill brought.</summary>
    public int Assists { get; private set; }

    public int Deaths { get; private set; }

    public IReadOnlyDictionary<WeaponId, GunStats> Guns => guns;

    public override void OnCreated()
    {
        Game.GameStarted.AddListener(_ => Begin());
        Game.GameEnded.AddListener(_ => Tell());
    }

    /// <summary>Who closes the window has left the match, too.</summary>
    public override void OnDestroyed() => Tell();

    public void OnHitEvent(HitEventArgs hit)
    {
        // Hits by other players, and by weapons that aren't guns, are left out.
        if (hit.Shooter.IsLocal && hit.WeaponParameters is GunParameters gun)
            StatsOf(gun.Id).Hits++;
    }

    /// <summary>
    /// Each gun's numbers go by position, under its id as text: 30 shots, 12 hits, 2 kills and 1
    /// headshot become [30, 12, 2, 1]. Changing the order changes what the message says.
    /// </summary>
    public FoxieMessage BuildMessage()
    {
        var byGun = new FoxieMessage();
        foreach (var (id, stats) in guns)
            byGun[((int)id).ToString(CultureInfo.InvariantCulture)] = new[] { stats.Shots, stats.Hits, stats.Kills, stats.Headshots };
        return new FoxieMessage(FoxieTypes.PlayerStats)
        {
            ["player"] = new[] { Assists, Deaths },
            ["weapons"] = byGun,
        };
    }

    void Tell()
    {
        if (hasBegun)
            FoxieVorn.Instance?.Report(BuildMessage()).Forget();
        // Cleared after the report, so that destruction after the game's end doesn't send the same
        // totals again.
        hasBegun = false;
    }

    void Begin()
    {
        hasBegun = true;
        HitManager.Instance.AddListener(this);
        WeaponManager.Instance.ShotFired.AddListener(weapon => StatsOf(weapon.Id).Shots++);
        Game.PlayerKilled.AddListener(CountKill);
        Game.PlayerAssist.AddListener(hit => Assists += hit.WeaponParameters is GunParameters ? 1 : 0);
        Game.PlayerWasKilled.AddListener(_ => Deaths++);
    }

    void CountKill(HitEventArgs hit)
    {
        if (hit.WeaponParameters is not GunParameters gun)
            return;
        GunStats stats = StatsOf(gun.Id);
        stats.Kills++;
        // Counted per kill, not per hit: a shot to the head that doesn't kill adds only to Hits.
        stats.Headshots += hit.Headshot ? 1 : 0;
    }

    /// <summary>
    /// Makes the entry on first use, so a gun that did nothing is absent from the message.
    /// </summary>
    GunStats StatsOf(WeaponId id)
    {
        if (!guns.TryGetValue(id, out GunStats? stats))
            guns[id] = stats = new GunStats();
        return stats;
    }
}
