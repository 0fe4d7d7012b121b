using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Tools;

/// <summary>Each death counts once for the dead, and once for whoever killed them.</summary>
public sealed class KillWatch : MatchWatch, HitListener
{
    const double SecondsToSettle = 5;

    GameController? game;
    int kills;
    int deaths;
    bool wasWarmUp;

    /// <summary>Of all players, as far as this client has heard of them.</summary>
    public int AllKills { get; private set; }

    public override string? FindFault(float seconds)
    {
        RelayPlayer player = GameController.LocalRoomPlayer;
        bool isFirst = game == null;
        if (isFirst)
        {
            game = GameController.Instance!;
            HitManager.Instance.AddListener(this);
        }

        FollowState();
        if (isFirst || !Conditions.IsCalm(player.ActorNumber, SecondsToSettle))
        {
            // What the player's client wrote while the line was lost is taken back.
            kills = player.GetKills();
            deaths = player.GetDeaths();
        }

        return player.GetKills() == kills && player.GetDeaths() == deaths
            ? null
            : $"The player has {player.GetKills()} kills and {player.GetDeaths()} deaths; {kills} and {deaths} were seen.";
    }

    public void OnHitEvent(HitEventArgs hit)
    {
        FollowState();
        if (!hit.Victim.IsDead())
            return;
        AllKills++;
        if (hit.Shooter.IsLocal && !hit.Victim.IsLocal)
            kills++;
        if (hit.Victim.IsLocal)
            deaths++;
    }

    public void OnSuicideEvent(RelayPlayer player)
    {
        FollowState();
        if (player.IsLocal)
            deaths++;
    }

    /// <summary>The match begins to count anew after the warm-up.</summary>
    void FollowState()
    {
        bool isWarmUp = game!.CurrentStateId == GameStateId.WarmUp;
        if (wasWarmUp && !isWarmUp)
            kills = deaths = 0;
        wasWarmUp = isWarmUp;
    }
}
