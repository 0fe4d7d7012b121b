using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Tools;

/// <summary>Who is alive has one body, and who is dead has none. Players who may live do so soon.</summary>
sealed class LifeWatch : MatchWatch
{
    /// <summary>A new body takes a round trip, and so does the end of an old one.</summary>
    const float Patience = 1;

    /// <summary>Longer than anybody waits for the next life in a mode that gives one.</summary>
    const float LongestDeath = 12;

    /// <summary>Until a player whose line works again is back in the room: an attempt that began too early takes 5 s to fail.</summary>
    const float SecondsToComeBack = 8;

    readonly Dictionary<int, float> wrongFor = [];
    readonly Dictionary<int, int> bodies = [];
    float lifeless;
    float wrongSideFor;

    public override string? FindFault(float seconds)
    {
        bodies.Clear();
        foreach (RelayObject item in RelayNetwork.Client.AllObjects)
        {
            if (item.OwnerActorNumber != 0 && item.Instance is SceneObject body && body.Get<PlayerController>() != null)
                bodies[item.OwnerActorNumber] = bodies.GetValueOrDefault(item.OwnerActorNumber) + 1;
        }

        foreach (RelayPlayer player in RelayNetwork.Client.Room!.Players)
        {
            int count = bodies.GetValueOrDefault(player.ActorNumber);

            // Only players themselves can take their body away. Without them it goes when their place does.
            bool isRight = count == (player.IsDead() ? 0 : 1) || player.IsInactive || !Conditions.IsCalm(player.ActorNumber, SecondsToComeBack);
            float wrong = wrongFor[player.ActorNumber] = isRight ? 0 : wrongFor.GetValueOrDefault(player.ActorNumber) + seconds;
            if (wrong > Patience)
                return $"{player} has a health of {player.GetHealth()} and {count} bodies.";
        }

        GameController game = GameController.Instance!;
        wrongSideFor = game.LocalPlayer is { } own && own.Team != GameController.LocalTeam ? wrongSideFor + seconds : 0;
        if (wrongSideFor > Patience)
            return $"The player is on the side {GameController.LocalTeam}, their body on {game.LocalPlayer!.Team}.";
        bool shouldLive = game.CanSpawn && GameController.LocalTeam != Team.None && game.LocalPlayer == null;
        lifeless = shouldLive ? lifeless + seconds : 0;
        return lifeless > LongestDeath ? $"The player has a side, may live, and has had no body for {LongestDeath} s." : null;
    }
}
