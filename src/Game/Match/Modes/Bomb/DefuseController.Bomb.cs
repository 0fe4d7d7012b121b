using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>What players see and hear of the bomb, and what it brings them.</summary>
public sealed partial class DefuseController
{
    double lastAlert = double.NegativeInfinity;

    /// <summary>
    /// Planted while the round ran, by the server's clock. Known until the round's result is written: then the room's state has begun at another
    /// time.
    /// </summary>
    public bool IsBombPlantedInTime
    {
        get
        {
            RelayRoom room = RelayNetwork.Client.Room!;
            return BombManager.Instance.IsPlanted
                && room.GetStateId() is GameStateId.RoundRunning or GameStateId.BombPlanted
                && BombManager.Instance.PlantTime - room.GetStateStartTime() < Rules.RoundRunningTime;
        }
    }

    public void OnPlantOutsideSite()
    {
        if (MayAlert())
            GameView.GetView<AlertView>().ShowAlert(LocalizedTerms.Defuse.PlantAtSite);
    }

    public void OnPlantStarted()
    {
        if (MayAlert())
            PlaySoundEvent(DefuseSoundEvents.PlantingTheBomb);
    }

    public void OnBombPlanted(RelayPlayer? planter, float detonationDuration)
    {
        if (IsBombPlantedInTime)
            AnnouncePlant(planter, detonationDuration);
        if (planter is { IsLocal: true })
            Reward(Rules.BombPlantReward, Rules.BombPlantPoints);
    }

    public void OnBombBeep()
    {
        if (!IsBombPlantedInTime)
            return;
        TeamGameStatsView score = GameView.GetView<TeamGameStatsView>();
        score.SetBombTimerVisible(true);
        score.BeatBombTimer();
    }

    public void OnBombExploded(RelayPlayer? planter)
    {
        if (PlayerControls.Player.Exists())
            WorldCamera.Owner.Require<BombExplosionEffect>().Play();
        if (planter is { IsLocal: true })
            LocalRoomPlayer.AddPlayerScore(Rules.BombExplodesPoints);
    }

    public void OnDefuseStarted()
    {
        if (MayAlert())
            PlaySoundEvent(DefuseSoundEvents.DefusingTheBomb);
    }

    public void OnBombDefused(RelayPlayer? defuser, float time)
    {
        PlaySoundEvent(DefuseSoundEvents.BombHasBeenDefused);
        if (defuser is { IsLocal: true })
            Reward(Rules.BombDefusedReward, Rules.DefusingBombPoints);
    }

    void AnnouncePlant(RelayPlayer? planter, float detonationDuration)
    {
        GameView.GetView<AlertView>().ShowAlert(LocalizedTerms.Defuse.BombPlanted.With(detonationDuration), Icons.Bomb, Colors.Danger);
        PlaySoundEvent(DefuseSoundEvents.BombHasBeenPlanted);
        float passed = (float)(RelayNetwork.Client.ServerTime - BombManager.Instance.PlantTime);
        SoundController.Play(planter?.GetSoundId() ?? 0, LocalTeam == Team.Tr ? RoundMusicKind.BombPlantedTr : RoundMusicKind.BombPlantedCt, passed);
    }

    /// <summary>What the bomb tells its carrier or defuser comes in every frame; they hear of it now and then.</summary>
    bool MayAlert()
    {
        if (World.Clock.Time - lastAlert <= Rules.BombAlertInterval)
            return false;
        lastAlert = World.Clock.Time;
        return true;
    }
}
