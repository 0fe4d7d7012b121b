/*
 * Shares what each client sees with the room. Occlusion callbacks feed enemyReports and
 * dropReports, which decide what is news: Report sends a spotted call at once, while lost calls
 * wait for Update. The relay calls on the receiving end keep one set of sightings for each
 * spotter, so that one spotter's loss leaves another's sighting alone. Deaths, departures and
 * destroyed bodies lead to Forget, which wipes a player both as spotter and as seen.
 */
using Quorvane.Relay;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Match;

/// <summary>What this client tells the room of its sight, and what it hears from the others.</summary>
public sealed partial class RadarManager
{
    public override void Update(float seconds)
    {
        // False while firstFrame is null, so this runs once for each new body, in a later frame
        // than the one that created it.
        if (firstFrame < World.Clock.Frame)
        {
            firstFrame = null;
            ReportAllInSight();
        }

        // Sight lost at 10.0 is told from 10.2 on, unless See clears the time before that.
        double now = RelayNetwork.Client.ServerTime;
        foreach (int enemy in enemyReports.TakeLost(now))
            NetView.Call(nameof(EnemyLostViaServer), CallKeeping.None, RelayNetwork.Client.Room?.GetPlayer(enemy));
        foreach (int drop in dropReports.TakeLost(now))
            NetView.Call(nameof(WeaponLostViaServer), CallKeeping.None, drop);
    }

    public void OnOcclusionBecameVisible(ObjectOccludee occludee)
    {
        if (occludee is PlayerOcclusionController { Player: var player })
            Report(player);
        else if (occludee is WeaponOcclusionController { Drop: var drop })
            Report(drop);
    }

    public void OnOcclusionBecameInvisible(ObjectOccludee occludee)
    {
        // Teammates need no check here: LoseSight ignores ids that were never reported.
        if (occludee is PlayerOcclusionController { Player: var player })
            enemyReports.LoseSight(player.OwnerId, RelayNetwork.Client.ServerTime);
        else if (occludee is WeaponOcclusionController { Drop: var drop })
            dropReports.LoseSight(drop.DropId, RelayNetwork.Client.ServerTime);
    }

    public void OnHitEvent(HitEventArgs hit)
    {
        if (!Exists || !hit.Victim.IsDead())
            return;
        // Must come before Forget, which drops the victim's other traces but leaves DeadBlips
        // alone.
        if (!hit.Victim.IsLocal && PlayerManager.BodyOf(hit.Victim.ActorNumber) is { } body)
            state.DeadBlips[hit.Victim] = new RadarPlayerBlip(body.Team, hit.HitTime, body.Transform.Position);
        Forget(hit.Victim);
    }

    public void OnSuicideEvent(RelayPlayer player) => Forget(player);

    public override void OnPlayerLeft(RelayPlayer player)
    {
        base.OnPlayerLeft(player);
        Forget(player);
        // Forget keeps the mark of the fallen, so it has to go separately.
        state.DeadBlips.Remove(player);
    }

    /// <summary>Until now the camera was somewhere else: what it saw from there is nothing that the player could know.</summary>
    public void OnLocalPlayerInstantiated(PlayerController player) => firstFrame = World.Clock.Frame;

    public void OnLocalPlayerDestroyed(PlayerController player)
    {
        Forget(player.OwnerPlayer);
        // Clearing sends no lost calls. What the next body sees counts as news again.
        enemyReports.Clear();
        dropReports.Clear();
    }

    public void OnRemotePlayerInstantiated(PlayerController player)
    {
    }

    public void OnRemotePlayerDestroyed(PlayerController player) => Forget(player.OwnerPlayer);

    /// <summary>Whoever stands in sight already is news for the side of somebody who comes back to life.</summary>
    void ReportAllInSight()
    {
        // Report records nothing while the local player is dead or missing, so whoever came into
        // sight during that time is caught up on here.
        foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
        {
            if (other.Occlusion.IsSeen)
                Report(other);
        }

        ReportDropsInSight();
    }

    /// <summary>The dead see nothing for their side, whatever the camera shows them.</summary>
    void Report(PlayerController enemy)
    {
        // The pattern also fails on null, so having no body counts as being dead.
        if (!Exists || PlayerManager.Instance.LocalPlayer is not { Health: > 0 } own || own.Team == enemy.Team || enemy.Health <= 0)
            return;
        // See comes after all the checks because it records the id: called for a sighting that
        // isn't sent, it would keep the later, valid one from being news.
        if (enemyReports.See(enemy.OwnerId))
            NetView.Call(nameof(EnemySpottedViaServer), CallKeeping.None, enemy.OwnerPlayer);
    }

    void Report(WeaponDropController drop)
    {
        // See stands last for the same reason as with enemies: it must not run for a drop that
        // isn't told.
        if (Exists && PlayerManager.Instance.LocalPlayer is { Health: > 0 } && itemDrawers.ContainsKey(drop.WeaponId) && dropReports.See(drop.DropId))
            NetView.Call(nameof(WeaponSpottedViaServer), CallKeeping.None, drop.DropId, (byte)drop.WeaponId);
    }

    void ReportDropsInSight()
    {
        // Without drops the comparison is with null, which is false, and the loop ends at once.
        for (int i = 0; i < drops?.Drops.Count; i++)
        {
            if (drops.Drops[i].Occlusion.IsSeen)
                Report(drops.Drops[i]);
        }
    }

    [RelayCall]
    void EnemySpottedViaServer(RelayPlayer? enemy, MessageInfo info)
    {
        // A call that arrives after a death would bring back what Forget has removed, so both
        // sides must still be alive. A null enemy fails the comparison too.
        if (info.Sender is { } spotter && !spotter.IsDead() && enemy?.IsDead() == false && PlayerManager.BodyOf(enemy.ActorNumber) != null)
            SightingsOf(spotter, sightingsBySpotter).Add(enemy);
    }

    [RelayCall]
    void EnemyLostViaServer(RelayPlayer? enemy, MessageInfo info)
    {
        // No set is created here, and removing somebody who isn't in it does nothing.
        if (enemy != null && info.Sender is { } spotter && sightingsBySpotter.TryGetValue(spotter, out HashSet<RelayPlayer>? sightings))
            sightings.Remove(enemy);
    }

    /// <summary>The numbers of drops begin anew when the ground is cleared: the weapon tells whether the same one is meant.</summary>
    [RelayCall]
    void WeaponSpottedViaServer(int drop, byte weapon, MessageInfo info)
    {
        if (info.Sender is { } spotter && drops?.Drops.Any(d => d.DropId == drop && d.WeaponId == (WeaponId)weapon) == true)
            SightingsOf(spotter, dropSightingsBySpotter).Add(drop);
    }

    [RelayCall]
    void WeaponLostViaServer(int drop, MessageInfo info)
    {
        if (info.Sender is { } spotter && dropSightingsBySpotter.TryGetValue(spotter, out HashSet<int>? sightings))
            sightings.Remove(drop);
    }

    static HashSet<T> SightingsOf<T>(RelayPlayer spotter, Dictionary<RelayPlayer, HashSet<T>> bySpotter)
    {
        // The new set is stored before it is returned, so what callers add to it stays in the
        // dictionary.
        if (!bySpotter.TryGetValue(spotter, out HashSet<T>? sightings))
            bySpotter.Add(spotter, sightings = []);
        return sightings;
    }

    void OnWeaponTaken(WeaponTakeRequest taken, WeaponDropState weapon, double time)
    {
        // Taken out of the own reports as well, or Update could still announce the drop as lost.
        dropReports.Remove(taken.DropId);
        foreach (HashSet<int> sightings in dropSightingsBySpotter.Values)
            sightings.Remove(taken.DropId);
    }

    void OnWeaponsCleared()
    {
        // Ids are used again: if drop 3 stayed recorded, See would call the next drop 3 old news
        // and nobody would hear of it.
        dropReports.Clear();
        dropSightingsBySpotter.Clear();
    }

    /// <summary>The dead see nothing, and nobody sees them. The mark where they fell stays.</summary>
    void Forget(RelayPlayer? player)
    {
        if (player == null)
            return;
        sightingsBySpotter.Remove(player);
        dropSightingsBySpotter.Remove(player);
        // The two removals above end what the player saw; this one ends what others saw of them.
        foreach (HashSet<RelayPlayer> sightings in sightingsBySpotter.Values)
            sightings.Remove(player);
        enemyReports.Remove(player.ActorNumber);
        spottedBlips.Remove(player);
        state.LostBlips.Remove(player);
    }
}
