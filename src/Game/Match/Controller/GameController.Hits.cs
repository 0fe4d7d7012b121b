using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>Who killed whom, and who helped.</summary>
public abstract partial class GameController
{
    /// <summary>Whoever did at least this much damage to the victim may have helped.</summary>
    const int LeastAssistDamage = 41;

    /// <summary>Pellets of one shot come in the same moment, and no gun fires again so soon. Seconds.</summary>
    const double SameShot = 0.04;

    /// <summary>How many shots of each of them have hit the player in this life, by actor number, and when the last one did.</summary>
    readonly Dictionary<int, (int Count, double Time)> hitsTaken = [];

    void CountHit(int shooter)
    {
        var (count, last) = hitsTaken.GetValueOrDefault(shooter);
        hitsTaken[shooter] = (count > 0 && World.Clock.Time - last < SameShot ? count : count + 1, World.Clock.Time);
    }

    void CountKill(HitEventArgs hit)
    {
        int takenDamage = hit.Victim.GetDamage(hit.Shooter.ActorNumber);
        int givenDamage = hit.Shooter.GetDamage(LocalRoomPlayer.ActorNumber);
        RelayPlayer? assistant = hit.Victim.FindAssistant(hit.Shooter.ActorNumber, LeastAssistDamage) is { } number
            ? RelayNetwork.Client.Room!.GetPlayer(number)
            : null;
        GameView.GetView<KillLogView>().AddKill(hit.Shooter, assistant, hit.Victim, hit.WeaponParameters, hit.Headshot, hit.Penetrated);
        TellAvenger(hit);
        Log.Debug($"{NameOf(hit.Shooter)} killed {NameOf(hit.Victim)} with {hit.WeaponParameters.Id}.");

        if (hit.Shooter.GetBodyTeam() != hit.Victim.GetBodyTeam())
            CountForWinners(hit, assistant);
        if (!hit.Victim.IsLocal)
            return;
        OnPlayerWasKilled(hit, takenDamage, givenDamage);
        PlayerWasKilled.Invoke(hit);

        static string NameOf(RelayPlayer player) => player.IsLocal ? $"{player.NickName} (the player)" : player.NickName;
    }

    void CountForWinners(HitEventArgs hit, RelayPlayer? assistant)
    {
        if (hit.Shooter.IsLocal)
        {
            OnPlayerKilled(hit);
            PlayerKilled.Invoke(hit);
        }
        else
        {
            OnOtherPlayerKilled(hit);
        }

        if (assistant == null)
            return;
        if (assistant.IsLocal)
        {
            OnPlayerAssist(hit);
            PlayerAssist.Invoke(hit);
        }
        else
        {
            OnOtherPlayerAssist(hit);
        }
    }
}
