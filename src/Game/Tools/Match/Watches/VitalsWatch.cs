using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Tools;

/// <summary>Health, armour and damage are the same on all clients, though nobody sends them, and so is what decides whether a hit counts.</summary>
sealed class VitalsWatch : MatchWatch
{
    public override void Describe(MatchDigest digest)
    {
        IReadOnlyList<RelayPlayer> players = RelayNetwork.Client.Room!.Players;
        for (int i = 0; i < players.Count; i++)
        {
            RelayPlayer player = players[i];
            digest.Add("health", player.ActorNumber, player.GetHealth());
            digest.Add("armour", player.ActorNumber, player.GetArmor());
            digest.Add("death time", player.ActorNumber, player.GetDeathTime());
            digest.Add("end of the last shot", player.ActorNumber, player.GetBusyUntil());
            digest.Add("place of the last shot (X)", player.ActorNumber, player.GetLastPlace().X);
            digest.Add("place of the last shot (Z)", player.ActorNumber, player.GetLastPlace().Z);
            foreach (var (attacker, damage) in player.GetDamageTable())
                digest.Add("damage", (player.ActorNumber * 1000) + (int)attacker, (int)damage!);
            if (player.IsDead())
                continue;   // who joins late has never seen their last body
            digest.Add("side", player.ActorNumber, (double)player.GetBodyTeam());
            digest.Add("end of protection", player.ActorNumber, player.IsUntouchable(player.GetSpawnTime()) ? player.GetSpawnTime() + player.GetUntouchableDuration() : 0);
        }
    }

    public override string? FindFault(float seconds)
    {
        foreach (RelayPlayer player in RelayNetwork.Client.Room!.Players)
        {
            if (player.GetHealth() is < 0 or > PlayerPropertiesExtensions.MostHealth || player.GetArmor() is < 0 or > PlayerPropertiesExtensions.MostArmor)
                return $"{player} has a health of {player.GetHealth()} and an armour of {player.GetArmor()}.";
        }

        return null;
    }
}
