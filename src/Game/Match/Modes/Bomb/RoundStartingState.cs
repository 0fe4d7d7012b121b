using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// Everybody begins a new life and may buy, but not move. One attacker gets the bomb: the round doesn't run before, nor without players on both
/// sides.
/// </summary>
public sealed class RoundStartingState(double duration) : GameState(duration)
{
    DefuseController game = null!;
    TeamGameStatsView score = null!;
    GameStateView line = null!;
    RoundTitleView title = null!;

    /// <summary>The body that has asked for a bomb that nobody took. A new body asks again: a lost connection takes the question along.</summary>
    int claimant;

    public override byte Id => GameStateId.RoundStarting;

    /// <summary>The title tells the player that they carry the bomb.</summary>
    bool isBomberTold;

    public override void Initialize(GameController game)
    {
        this.game = (DefuseController)game;
        score = game.GameView.GetView<TeamGameStatsView>();
        line = game.GameView.GetView<GameStateView>();
        title = game.GameView.GetView<RoundTitleView>();
    }

    /// <summary>Clears the last round away, before anybody hears of the new one.</summary>
    public override PropertyTable GetEnterProperties()
    {
        BombManager.Instance.ClearBomb();
        WeaponDropManager.Instance.RequestClear();
        RelayRoom room = RelayNetwork.Client.Room!;
        PropertyTable changes = base.GetEnterProperties();
        changes.SetRoundNumber(room.GetRoundNumber() + 1);
        changes.SetRoundStartTime(RelayNetwork.Client.ServerTime);
        changes.SetInitialBomber(room.Players.PlayersOfTeam(Team.Tr).Where(static player => !player.IsInactive).RandomElement()?.ActorNumber ?? -1);
        return changes;
    }

    public override void Enter()
    {
        SurfaceImpactsEmitter.Instance.ClearDecals();
        RelayNetwork.Client.Room!.Players.ResetRound();
        score.SetTimeLeft(RemainingTime);
        score.SetTimeVisible(true);
        score.SetTimeCritical(false);
        score.Refresh();
        isBomberTold = BombManager.Instance.IsLocalBomber;
        title.ShowRound(RelayNetwork.Client.Room!.GetRoundNumber(), isBomberTold ? LocalizedTerms.Defuse.YouCarryBomb : game.RoundGoal);
        game.PrepareRoundStart();
        game.PlayerControls.BlockMovementAndFire(this);
        PlayerManager.Instance.AreWeaponsLowered = true;
    }

    public override void Tick()
    {
        score.SetTimeLeft(RemainingTime);
        ShowLine();
        if (game.LocalPlayer is not { } player)
        {
            game.SpawnPlayer();   // who may not live yet may do so soon
            if (game.SecondsKeptOut > 0)
                game.WatchSomebody();
        }
        else if (ElapsedTime > Duration && player.Team == Team.Tr && player.NetView.ViewId != claimant && !BombManager.Instance.HasBomber)
            Claim(player);
    }

    public override bool IsFinished() => base.IsFinished() && HasOpponents() && BombManager.Instance.HasBomber;

    public override void Exit()
    {
        game.PlayerControls.UnblockMovementAndFire(this);
        PlayerManager.Instance.AreWeaponsLowered = false;
        line.Hide();
        title.Hide();
    }

    void ShowLine()
    {
        if (game.LocalPlayer == null && game.SecondsKeptOut is > 0 and var seconds)
        {
            TellWhenToPlay(seconds);
            return;
        }

        if (title.IsVisible && !isBomberTold && BombManager.Instance.IsLocalBomber)
        {
            isBomberTold = true;   // the bomb comes to its carrier a moment after the title
            title.TellNote(LocalizedTerms.Defuse.YouCarryBomb);
        }

        if (ElapsedTime < Duration && game.LocalPlayer != null && (!title.IsVisible || game.GameView.GetView<WeaponBuyView>().IsVisible))
        {
            TellStart();
        }
        else if (ElapsedTime < Duration || HasOpponents())
        {
            line.Hide();   // the title says enough, or the bomb is on its way to its carrier
        }
        else if (line.Text != LocalizedTerms.MatchStart.WaitingForPlayers)
        {
            line.Hide();
            line.SetText(LocalizedTerms.MatchStart.WaitingForPlayers);
            line.Show();
        }
    }

    /// <summary>When the title had gone, or had passed behind the shop, nobody knew why they stood there, and what to do next.</summary>
    void TellStart()
    {
        line.SetCountdown(LocalizedTerms.Defuse.Begins, RemainingTime);
        line.SetNote(BombManager.Instance.IsLocalBomber ? LocalizedTerms.Defuse.YouCarryBomb : game.RoundGoal);
        line.Show();
    }

    /// <summary>Whoever came back after a lost line looked at an empty town, and nobody said why.</summary>
    void TellWhenToPlay(double seconds)
    {
        bool waitsForAll = PlayerManager.Instance.RemotePlayers.Count == 0 && !BombManager.Instance.HasBomber;
        bool isInTime = seconds < RemainingTime || waitsForAll;
        if (isInTime)
            line.SetCountdown(LocalizedTerms.Match.BackSoon, seconds);
        else
            line.SetText(LocalizedTerms.Defuse.NextRound);
        if (title.IsVisible && !isInTime)
            title.TellNote(LocalizedTerms.Defuse.NextRound);   // not what they should do in this one
        line.SetVisible(!title.Owner.ActiveInHierarchy);   // it isn't seen without anybody to watch, whose HUD it belongs to
    }

    static bool HasOpponents() => RelayNetwork.Client.Room!.Players.HaveBothSides();

    void Claim(PlayerController player)
    {
        claimant = player.NetView.ViewId;
        BombManager.Instance.ClaimInitialBomb();
    }
}
