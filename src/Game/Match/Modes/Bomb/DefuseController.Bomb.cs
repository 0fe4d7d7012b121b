using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;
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
            if (!BombManager.Instance.IsPlanted || room.GetStateId() is not (GameStateId.RoundRunning or GameStateId.BombPlanted))
                return false;
            double time = BombManager.Instance.PlantTime - room.GetStateStartTime();
            return time >= 0 && time < Rules.RoundRunningTime;   // nobody can plant before, unless their client cheats
        }
    }

    /// <summary>Before a round there is time to read it in the line that counts down.</summary>
    public void OnBombReceived()
    {
        if (CurrentStateId == GameStateId.RoundRunning)
            GameView.GetView<AlertView>().ShowAlert(LocalizedTerms.Defuse.YouCarryBomb, Icons.Bomb, Colors.Accent);
    }

    public void OnBombFallen() => TellAttackers(LocalizedTerms.Defuse.BombFallen, Colors.Danger);

    public void OnBombTaken(RelayPlayer carrier) => TellAttackers(LocalizedTerms.Defuse.MateCarries.With(carrier.ShortName()), Colors.Accent);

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
        score.ShowFuse(BombManager.Instance.SecondsLeft);   // the first beep comes before the match knows of the bomb
        score.BeatBombTimer(BombManager.Instance.FuseLeft, BombManager.Instance.LastChance);
    }

    public void OnBombExploded(RelayPlayer? planter)
    {
        if (PlayerControls.Player.Exists())
            WorldCamera.Owner.Require<BombExplosionEffect>().Play(BombManager.Instance.BombPosition);
        if (!PlayerManager.HasOwnBody && !IsDeathShown)
            LookAtExplosion();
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
        if (IsBombPlantedInTime)
        {
            GameView.GetView<AlertView>().ShowAlert(LocalizedTerms.Defuse.BombDefused, Icons.Kit, Colors.Accent);
            GameView.GetView<TeamGameStatsView>().SetTimeVisible(false);   // nothing ticks any more
            MarkPlantedBomb(false);
        }

        if (defuser is { IsLocal: true })
            Reward(Rules.BombDefusedReward, Rules.DefusingBombPoints);
    }

    protected override void OnRadarManagerReady()
    {
        base.OnRadarManagerReady();
        RadarManager.Instance.RegisterItemDrawer(new DefuseBombDrawer());
    }

    void ShowBombOnRadar()
    {
        RadarView radar = GameView.GetView<RadarView>();
        radar.PlayerSpriteProvider = static player => IsBomber(player) ? RadarMarks.Bomb : null;
        radar.Names = [.. World.FindComponents<BombSite>().Select(static site =>
            new RadarMarker(site.Transform.Position, site.Type == BombSiteId.B ? RadarMarks.SiteB : RadarMarks.SiteA, Color.White))];
    }

    /// <summary>Everybody hears it, so both sides know the place, and whoever comes while it ticks is told.</summary>
    void MarkPlantedBomb(bool isTicking)
    {
        bombMark.Planted = isTicking ? BombManager.Instance.BombPosition : null;
        GameView.GetView<RadarView>().Goal = bombMark.Planted is { } place ? new RadarMarker(place, RadarMarks.Bomb, Colors.Danger) : null;
        if (isTicking)
            GameView.GetView<TeamGameStatsView>().SetBombSite(BombManager.Instance.BombSiteOfBomb.Type.ToString());
    }

    void AnnouncePlant(RelayPlayer? planter, float detonationDuration)
    {
        MarkPlantedBomb(isTicking: true);
        GameView.GetView<AlertView>().Hide();
        GameView.GetView<BombPlantedView>().ShowPlant(BombManager.Instance.BombSiteOfBomb.Type,
            (LocalTeam == Team.Ct ? LocalizedTerms.Defuse.DefuseIt : LocalizedTerms.Defuse.GuardIt).With(detonationDuration));
        PlaySoundEvent(DefuseSoundEvents.BombHasBeenPlanted);
        float passed = (float)(RelayNetwork.Client.ServerTime - BombManager.Instance.PlantTime);
        SoundController.Play(planter?.GetSoundId() ?? 0, LocalTeam == Team.Tr ? RoundMusicKind.BombPlantedTr : RoundMusicKind.BombPlantedCt, passed);
    }

    /// <summary>Without a word, nobody knew why a mark stood in the street, or why it was gone again.</summary>
    void TellAttackers(string news, Color color)
    {
        if (LocalTeam == Team.Tr && CurrentStateId == GameStateId.RoundRunning)
            GameView.GetView<AlertView>().ShowAlert(news, Icons.Bomb, color);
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
