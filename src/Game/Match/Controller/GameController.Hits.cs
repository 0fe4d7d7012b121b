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

    /// <summary>How often each of them has hit the player in this life, by actor number.</summary>
    readonly Dictionary<int, int> hitsTaken = [];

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
