using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match.Spawning;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// Rounds with one life each: one side plants a bomb, the other stops it. This file has the rounds and who lives in them; the others have
/// the money and what it buys, and what the bomb tells.
/// </summary>
public sealed partial class DefuseController : GameController, BombListener
{
    /// <summary>Who was away so shortly ago waits for the next round.</summary>
    const double SecondsAfterAbsence = 15;

    /// <summary>So late a body that was made before the round ran may come. After that its line is lost.</summary>
    const double LatestBody = 10;

    /// <summary>So long whoever watches others reads when they play again, if no card has told them.</summary>
    const double SecondsToRead = 3;

    /// <summary>From the killer's picture until the round that has just ended is summed up. Players have read the card while the camera flew.</summary>
    const float SecondsToRound = 1.3f;

    /// <summary>So fast the camera passes the town meanwhile, in metres a second.</summary>
    const float TownPassing = 0.35f;

    BombMarkView bombMark = null!;
    double nextRoundToldUntil;
    bool hasCardToldNextRound;

    public override bool CanSpawn =>
        CurrentStateId is GameStateId.WaitingForPlayers or GameStateId.WarmUp or GameStateId.Starting or GameStateId.RoundStarting
        && !WasAwayWithin(SecondsAfterAbsence);

    /// <summary>After a lost line, until the player may live again if a round is about to begin then; else 0.</summary>
    public double SecondsKeptOut => Math.Max(0, SecondsAfterAbsence - SecondsSinceAbsence);

    public override bool WeaponDropsEnabled => true;

    /// <summary>After a look at the killer comes somebody who fights on, or how the round has ended.</summary>
    protected override bool HasNextView => true;

    DefuseSettings Rules => (DefuseSettings)Settings;

    /// <summary>How many rounds it takes.</summary>
    public string WayToWin => LocalizedTerms.Defuse.FirstTo.With((Rules.RoundsCount / 2) + 1);

    /// <summary>What the player's side has to do in each round.</summary>
    public string RoundGoal => LocalTeam == Team.None ? WayToWin : GoalOf(LocalTeam);

    protected override WeaponId[] AvailableWeaponIds => [.. base.AvailableWeaponIds, WeaponId.Bomb, WeaponId.DefuseKit];

    public override void OnStateEntered(IGameState state)
    {
        base.OnStateEntered(state);
        ShowTeamScores();
        MarkPlantedBomb(state.Id == GameStateId.BombPlanted && BombManager.Instance.IsPlanted);
        SettleMoney(state.Id);
        if (state.Id >= GameStateId.RoundStarting)
            GameView.GetView<StatisticsView>().SetDescription(WayToWin);
        if (GameView.GetView<WeaponBuyView>() is { IsVisible: true } shop)
            shop.Refresh();
    }

    public override void OnLocalPlayerInstantiated(PlayerController player)
    {
        WorldCamera.Owner.Require<BombExplosionEffect>().Stop();
        hasCardToldNextRound = false;
        base.OnLocalPlayerInstantiated(player);
        if (player.Team != LocalTeam)
            return;   // the next body gets it all
        GiveEquipment(player);
        OpenShop();
        if (CurrentStateId != GameStateId.RoundStarting)
            return;
        WorldCamera.Owner.Require<PlayerSpawnEffect>().Play();
        if (player.Team == Team.Tr && !BombManager.Instance.HasBomber && RelayNetwork.Client.Room!.GetInitialBomber() == LocalRoomPlayer.ActorNumber)
            BombManager.Instance.ClaimInitialBomb();
    }

    /// <summary>Who waits for the next round looks at how the others fare.</summary>
    public override void SpawnOrWatch()
    {
        if (CanSpawn)
        {
            SpawnPlayer();
            return;
        }

        GameView.GetView<WhoKillView>().Hide();
        GameView.GetView<NextLifeView>().Hide();
        if (CurrentStateId is GameStateId.RoundRunning or GameStateId.BombPlanted)
            Spectator.StartSpectating();
        else
            OnSpectatorFinished();
    }

    /// <summary>
    /// For each tick of a running round. Team-mates may come when the dead have nobody to watch: with a late body, by a change of sides, and all
    /// of them after a lost connection. Whoever the bomb has killed looks at it.
    /// </summary>
    public void WatchWhenPossible()
    {
        GameStateView line = GameView.GetView<GameStateView>();
        line.SetText(LocalizedTerms.Defuse.NextRound);
        if (!Spectator.IsActive)
            nextRoundToldUntil = hasCardToldNextRound ? 0 : World.Clock.Time + SecondsToRead;
        line.SetVisible(!PlayerManager.HasOwnBody && !IsDeathShown && World.Clock.Time < nextRoundToldUntil);
        WatchSomebody();
    }

    /// <summary>Unless there is something else to look at.</summary>
    public void WatchSomebody()
    {
        if (!Spectator.IsActive && !PlayerManager.HasOwnBody && !IsDeathShown && !BombManager.Instance.IsExploded && SpectatorController.HasTargets)
            Spectator.StartSpectating();
    }

    /// <summary>Enough rounds for the match.</summary>
    public bool HasWon(Team side) => RelayNetwork.Client.Room!.GetTeamScore(side) > Rules.RoundsCount / 2;

    protected override void CreateCameras()
    {
        base.CreateCameras();
        WorldCamera.Owner.Add(new BombExplosionEffect());
    }

    protected override void SetUpManagers()
    {
        base.SetUpManagers();
        PlayerManager.Instance.LifeRule = FindLatestDeath;
    }

    protected override void RegisterNetworkObjects(MatchPrefabPool pool)
    {
        base.RegisterNetworkObjects(pool);
        pool.RegisterSingle<BombManager>();
    }

    protected override void SetUpMode()
    {
        base.SetUpMode();
        foreach (string sound in DefuseSoundEvents.All)
            PrepareSound(sound);
    }

    protected override void AfterSetUp()
    {
        base.AfterSetUp();
        FindBuyZones();
    }

    protected override void WireViews()
    {
        base.WireViews();
        SceneObject dock = PlayerControls.Hud.PlayerStatsView.Dock;
        PlayerControls.Hud.HitMarkerView.KillNote.CountsEnemies = () => !CanSpawn;
        PlayerControls.Hud.RegisterComponent(MoneyView.Add(dock));
        PlayerControls.Hud.RegisterComponent(BombOwnerIndicator.Add(dock));
        PlayerControls.Hud.RegisterComponent(BombHintView.Add(PlayerControls.Hud.StillCanvas));
        PlayerControls.Hud.RegisterComponent(SiteMarksView.Add(PlayerControls.Hud.MovingCanvas, World.FindComponents<BombSite>()));
        PlayerControls.Hud.RegisterComponent(bombMark = BombMarkView.Add(PlayerControls.Hud.MovingCanvas));
        GameView.Register(RoundTitleView.Add(PlayerControls.Hud.StillCanvas));
        GameView.Register(BombPlantedView.Add(GameView.Owner));
        GameView.GetView<TeamGameStatsView>().Show();
        GameView.GetView<WeaponBuyView>().SetMoneyVisible(true);
        StatisticsView scoreboard = GameView.GetView<StatisticsView>();
        scoreboard.SetScoresActive(true);
        scoreboard.SetShowMoney(true);
        scoreboard.SetStateIcons(static player => player.GetTeam() == Team.Ct ? Icons.Kit : IsBomber(player) ? Icons.Bomb : null);
        ShowBombOnRadar();
    }

    protected override IEnumerator<Wait> NetworkObjectsRoutine()
    {
        yield return Wait.For(base.NetworkObjectsRoutine());
        yield return Wait.For(RoomObject<BombManager>());
        BombManager.Instance.Listener = this;
    }

    protected override GameStateTransitions CreateTransitions() =>
        GameStateTransitions.Create(GameStateId.WaitingForPlayers, static () => GameStateId.WarmUp)
            .Add(GameStateId.WarmUp, GameStateId.Starting)
            .Add(GameStateId.Starting, GameStateId.RoundStarting)
            .Add(GameStateId.RoundStarting, GameStateId.RoundRunning)
            .Add(GameStateId.RoundRunning, () => IsBombPlantedInTime ? GameStateId.BombPlanted : GameStateId.RoundEnding)
            .Add(GameStateId.BombPlanted, GameStateId.RoundEnding)
            .Add(GameStateId.RoundEnding, () => HasWon(Team.Ct) || HasWon(Team.Tr) ? GameStateId.Statistics : GameStateId.RoundStarting)
            .AddEnding();

    protected override void AddStates(GameStateMachine machine)
    {
        machine.AddState(new WaitingForPlayersState());
        machine.AddState(new WarmUpState(Rules.WarmupTime));
        machine.AddState(new StartingState(Rules.StartingTime));
        machine.AddState(new RoundStartingState(Rules.RoundStartingTime));
        machine.AddState(new RoundRunningState(Rules.RoundRunningTime));
        machine.AddState(new BombPlantedState(Rules.AfterDefuseTime));
        machine.AddState(new RoundEndingState(Rules.RoundEndingTime));
        machine.AddState(new DefuseStatisticsState(Rules.StatisticsTime));
        machine.AddEnding(Settings, Rules.LevelUpTime);
    }

    /// <summary>Whoever the bomb has killed looks at it until the next round.</summary>
    protected override IEnumerator<Wait> DeathRoutine(HitEventArgs hit, int takenDamage, int givenDamage)
    {
        if (hit.WeaponParameters.Id == WeaponId.Bomb)
        {
            yield return Wait.For(DeathViewRoutine(BombManager.Instance.PlantedBomb, DeathLook.Explosion));
            TellNextRound();
            yield break;
        }

        hasCardToldNextRound = true;
        yield return Wait.For(ShowKiller(hit, takenDamage, givenDamage, TellNextRound));
        yield return Wait.For(GoOn());
    }

    protected override string GoalOf(Team side) => side == Team.Ct ? LocalizedTerms.Defuse.GoalOfDefenders : LocalizedTerms.Defuse.GoalOfAttackers;

    protected override IEnumerator<Wait> AfterSuicideRoutine()
    {
        SpawnOrWatch();
        yield break;
    }

    /// <summary>Whoever has watched the last of their side sees how they fell, and by whom.</summary>
    void ShowLastKill(HitEventArgs hit)
    {
        if (PlayerManager.Instance.GetPlayer(hit.Shooter.ActorNumber) is not { } killer || RagdollManager.Instance.GetActive(hit.Victim.ActorNumber) is not { } fallen)
            return;
        Spectator.CancelSpectatorMode();
        StartDeath(Steps());

        IEnumerator<Wait> Steps()
        {
            ScreenshotView picture = GameView.GetView<ScreenshotView>();
            picture.Hide();
            picture.TellStory(hit.Shooter, LocalizedTerms.Defuse.LastFell.With(hit.Shooter.ShortName(), hit.Victim.ShortName()));
            yield return Wait.For(PictureKiller(killer, (figure, kind) => WorldCamera.Owner.Require<KillCamera>().DieEffect.Run(fallen.Biped, figure, kind)));
            TellNextRound();
            yield return Wait.For(GoOn());   // the bomb may still tick
        }
    }

    /// <summary>After a look at the killer's picture.</summary>
    IEnumerator<Wait> GoOn()
    {
        yield return Wait.For(LookOn(CurrentStateId == GameStateId.RoundEnding ? SecondsToRound : Rules.WhoKillViewTime));
        if (CurrentStateId == GameStateId.RoundEnding)
            yield return Wait.For(SumUpRound());
        else
            SpawnOrWatch();
    }

    /// <summary>Who has won, and what everybody did for it, before the town. With the killer's picture between them, nobody knew where to look.</summary>
    IEnumerator<Wait> SumUpRound()
    {
        GameView.GetView<WhoKillView>().Hide();
        EnterView();
        ShowLevel();
        RelayRoom room = RelayNetwork.Client.Room!;
        GameView.GetView<RoundScoresView>().ShowRound(room.Players, room.GetRoundWinner().MvpPlayer);
        TellNextRound();
        Transform eyes = WorldCamera.Transform;
        while (CurrentStateId == GameStateId.RoundEnding)
        {
            eyes.Position += eyes.Right * (TownPassing * World.Clock.FrameTime);   // a picture that stands still looks as if the game hung
            yield return Wait.Frame;
        }
    }

    /// <summary>Whether the player looks at something that says who has won the round, or has nothing else to look at.</summary>
    public bool HasTimeForRound => !IsDeathShown || GameView.GetView<RoundScoresView>().IsVisible;

    /// <summary>Once the round is over, the seconds to the next one are counted. As long as the killer is looked at, their card has that place.</summary>
    public void TellNextRound()
    {
        if (!HasTimeForRound && !GameView.GetView<ScreenshotView>().IsVisible)
            return;
        NextLifeView plate = GameView.GetView<NextLifeView>();
        if (CurrentStateId != GameStateId.RoundEnding)
            plate.Tell(LocalizedTerms.Defuse.NextRound);
        else if (HasWon(Team.Ct) || HasWon(Team.Tr))
            plate.Hide();   // who died in the last round was told of another one
        else
            plate.Tell(LocalizedTerms.Defuse.NextRoundIn, Rules.RoundEndingTime - GameRpcHelper.GetStateElapsedTime());
    }

    /// <summary>
    /// With nobody left to watch, there is still the bomb, or the town: where the last one fell is soon nothing but ground. Once the round is
    /// decided, nobody comes to the bomb any more.
    /// </summary>
    protected override void OnSpectatorFinished()
    {
        EnterView();
        if (!BombManager.Exists || !BombManager.Instance.IsPlanted)
        {
            ShowLevel();
            return;
        }

        WorldCamera.Transform.Position = FindPlaceToSeeBomb();
        WorldCamera.Transform.LookAt(BombManager.Instance.BombPosition);
        if (CurrentStateId == GameStateId.RoundEnding && !BombManager.Instance.IsExploded)
            ShowSomebodyWhoLives();
    }

    /// <summary>It is the moment of the round, also for the dead: whomever they watch, and wherever these look.</summary>
    void LookAtExplosion()
    {
        Spectator.CancelSpectatorMode();
        StartDeath(Steps());

        IEnumerator<Wait> Steps()
        {
            yield return Wait.For(WorldCamera.Owner.Require<KillCamera>().DieEffect.LookAtFire(BombManager.Instance.BombPosition));
            TellNextRound();
        }
    }

    /// <summary>The upper corner of its site from which most of the way to the bomb is free.</summary>
    Vector3 FindPlaceToSeeBomb()
    {
        const float aboveBomb = 0.4f, farthest = 4.5f;   // from there one sees who defuses it
        Vector3 bomb = BombManager.Instance.BombPosition + new Vector3(0, aboveBomb, 0);
        Bounds site = BombManager.Instance.BombSiteOfBomb.ZoneBounds;
        Vector3 best = bomb;
        foreach (var (x, z) in new[] { (site.Least.X, site.Least.Z), (site.Least.X, site.Greatest.Z), (site.Greatest.X, site.Least.Z), (site.Greatest.X, site.Greatest.Z) })
        {
            Vector3 way = new Vector3(x, site.Greatest.Y, z) - bomb;
            float length = way.Length();
            way /= length;
            length = CameraRoom.FreeWay(World, bomb, way, Math.Min(length, farthest));
            if (length > Vector3.Distance(best, bomb))
                best = bomb + (way * length);
        }

        return best;
    }

    /// <summary>Nobody lives twice in a round.</summary>
    static double FindLatestDeath(double time)
    {
        RelayRoom room = RelayNetwork.Client.Room!;
        if (room.GetOrdered(RoomProperties.StateIdKey) is not (GameStateId.RoundRunning or GameStateId.BombPlanted or GameStateId.RoundEnding)
            || room.GetOrdered(RoomProperties.StateStartTimeKey) is not double stateStart
            || room.GetOrdered(RoomProperties.RoundStartTimeKey) is not double roundStart)
        {
            return double.PositiveInfinity;
        }

        return time - stateStart < LatestBody ? roundStart : double.NegativeInfinity;
    }

    static bool IsBomber(RelayPlayer player) => BombManager.Exists && BombManager.Instance.IsBomber(player);
}
