/*
 * Measures how often enemies at close range fail to fire at each other. Look, run in each client's
 * world in turn, opens a meeting for a visible enemy nearby, updates it on later looks and hands
 * it to End once the enemy no longer qualifies. End adds it to the totals that Describe turns into
 * percentages.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.App.Simulations.Match;

/// <summary>Whether those who run into an enemy shoot, or run past as if nobody was there.</summary>
sealed class CloseMeetings
{
    /// <summary>Begins when enemies who see each other are so near, and ends when they are apart, hidden or dead.</summary>
    const float NearMetres = 4;
    /// <summary>
    /// Wider than the distance that begins a meeting, so a pair drifting from 3.9 m to 5 m and back
    /// stays in one meeting.
    /// </summary>
    const float ApartMetres = 6;

    static readonly Vector3 Eyes = new(0, 1.6f, 0);

    /// <summary>
    /// Since is in the looking player's SimulationTime, and HasShot covers that player's shots
    /// alone, not the enemy's.
    /// </summary>
    readonly Dictionary<(World Client, PlayerController Enemy), (float Since, bool HasShot)> running = [];
    int met;
    int withoutShot;
    int looks;
    int silentLooks;

    /// <summary>Looks about in the current world. Several times a second.</summary>
    public void Look(PlayerController player)
    {
        bool shoots = Shoots(player, 0.3f);
        foreach (PlayerController enemy in PlayerManager.Instance.RemotePlayers)
        {
            var key = (player.World, enemy);
            bool isRunning = running.TryGetValue(key, out var meeting);
            float distance = Vector3.Distance(enemy.Transform.Position, player.Transform.Position);
            // An enemy without an OwnerPlayer yields null here, which is not false, so they count
            // as unseen.
            bool isSeen = enemy.Team != player.Team && enemy.Health > 0 && enemy.OwnerPlayer?.IsUntouchable(RelayNetwork.Client.ServerTime) == false
                && distance < (isRunning ? ApartMetres : NearMetres)
                && !player.World.Physics.CastLine(player.Transform.Position + Eyes, enemy.Transform.Position + Eyes, out _, (int)Layers.BulletMask);
            if (isSeen)
            {
                const float silence = 0.4f;
                running[key] = isRunning ? (meeting.Since, meeting.HasShot || shoots) : (player.SimulationTime, shoots);
                // A meeting begun at 10.0 can be silent at 10.5 but not at 10.3, and a recent shot
                // by either side breaks the silence.
                bool isSilent = isRunning && player.SimulationTime - meeting.Since > silence && !Shoots(player, silence) && !Shoots(enemy, silence);
                looks++;
                silentLooks += isSilent ? 1 : 0;
            }
            else if (isRunning)
            {
                End(key, player);
            }
        }

        // The loop above can't end meetings with enemies who have left RemotePlayers. The keys are
        // copied first because End removes them.
        foreach (var gone in running.Keys.Where(key => key.Client == player.World && !PlayerManager.Instance.RemotePlayers.Contains(key.Enemy)).ToArray())
            End(gone, player);
    }

    /// <summary>
    /// Meetings still running are missing from the first two figures, though their looks count in
    /// the third.
    /// </summary>
    public string Describe() => $"{met} close meetings, {100.0 * withoutShot / Math.Max(met, 1):0} % of them without a shot, {100.0 * silentLooks / Math.Max(looks, 1):0} % of their time in silence";

    /// <summary>A moment ago, or with a knife.</summary>
    static bool Shoots(PlayerController player, float seconds) => player.Weaponry.CurrentWeapon is not GunController gun || gun.Time - gun.LastShotTime < seconds;

    void End((World Client, PlayerController Enemy) key, PlayerController player)
    {
        const float tooShortToAnswer = 0.7f;
        running.Remove(key, out var meeting);
        // A meeting of 0.5 s is dropped from both totals, but its looks stay counted.
        if (player.SimulationTime - meeting.Since < tooShortToAnswer)
            return;
        met++;
        withoutShot += meeting.HasShot ? 0 : 1;
    }
}
