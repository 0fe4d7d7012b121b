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
/// Everybody climbs the same ladder of weapons, and the first at its end wins. A knife takes its owner up and its victim down. The best
/// player of each side is worth a whole level to the other one, which sees them marked.
/// </summary>
public sealed class ArmsRaceController : BrawlController
{
    const string LevelUpClip = "interface/level_up";

    HighlightEffect highlight = null!;

    /// <summary>The best player of each side, if they have won a weapon.</summary>
    RelayPlayer? enemyLeader;
    RelayPlayer? sideLeader;

    /// <summary>The weapon that the player wins next is the price for the enemies' leader.</summary>
    bool hasKilledLeader;

    public IReadOnlyList<ArmsRaceWeapon> Weapons => Rules.Weapons;

    public override bool BuyingEnabled => false;

    public override bool BuyingAllowed => false;

    protected override string ShopHours => LocalizedTerms.ArmsRace.NoShop;

    public override string SourceOfExperience => LocalizedTerms.ArmsRace.Experience;

    public override IComparer<RelayPlayer> PlayerRanking => new ArmsRacePlayerComparer();

    protected override float SpawnProtection => Rules.UntouchableTime;

    protected override IReadOnlyList<HudComponentView> HudComponents => [.. base.HudComponents, GameView.GetView<ArmsRaceNextWeaponIndicator>()];

    ArmsRaceSettings Rules => (ArmsRaceSettings)Settings;

    public override bool CanBuy(WeaponParameters weapon) => false;

    public override int ScoreOf(RelayPlayer player) => player.GetLevel();

    public override void OnLocalPlayerInstantiated(PlayerController player)
    {
        base.OnLocalPlayerInstantiated(player);
        GiveLevelWeapon();
        MarkLeader();
    }

    public override void OnRemotePlayerInstantiated(PlayerController player)
    {
        base.OnRemotePlayerInstantiated(player);
        MarkLeader();
    }

    public override void OnRemotePlayerDestroyed(PlayerController player)
    {
        base.OnRemotePlayerDestroyed(player);
        MarkLeader();
    }

    /// <summary>Once the race is decided, the scoreboard says it all.</summary>
    public override void OnStateEntered(IGameState state)
    {
        base.OnStateEntered(state);
        if (IsDecided)
            GameView.GetView<PersonalGameStatsView>().Hide();
    }

    public override void OnPlayerLeft(RelayPlayer player)
    {
        base.OnPlayerLeft(player);
        FindLeaders();
    }

    protected override void CreateCameras()
    {
        base.CreateCameras();
        highlight = WorldCamera.Owner.Require<HighlightEffect>();
    }

    protected override void RegisterNetworkObjects(MatchPrefabPool pool)
    {
        base.RegisterNetworkObjects(pool);
        pool.RegisterSingle<ArmsRaceRpcHelper>();
    }

    protected override IEnumerator<Wait> NetworkObjectsRoutine()
    {
        yield return Wait.For(base.NetworkObjectsRoutine());
        yield return Wait.For(RoomObject<ArmsRaceRpcHelper>());
        ArmsRaceRpcHelper.Instance.LevelUp = HandleLevelUp;
        ArmsRaceRpcHelper.Instance.LevelDown = HandleLevelDown;
        FindLeaders();
    }

    protected override void WireViews()
    {
        PersonalGameStatsView best = GameView.GetView<PersonalGameStatsView>();
        GameView.Register(ArmsRaceNextWeaponIndicator.Add(best.Owner, Weapons));
        GameView.Register(ArmsRaceLevelUpIndicator.Add(PlayerControls.Hud.StillCanvas));
        base.WireViews();
        GameView.GetView<AlertView>().Top = ArmsRaceLevelUpIndicator.Bottom + Space.Small;
        best.PropertyKeys = [.. best.PropertyKeys, ArmsRacePlayerProps.LevelKey];
        best.ShowsScores = best.MarksLeader = true;
        best.CountsFrom = 1;
        best.SetTimerPanelVisible(false);
        best.Show();
        StatisticsView scoreboard = GameView.GetView<StatisticsView>();
        scoreboard.PropertyKeys = [.. scoreboard.PropertyKeys, ArmsRacePlayerProps.LevelKey];
        scoreboard.SetScoresActive(false);   // sides have no points here
        scoreboard.SetScoreCaption(static () => LocalizedTerms.ArmsRace.Weapons);
    }

    protected override string GoalOf(Team side) => LocalizedTerms.ArmsRace.Goal;

    protected override void AddStates(GameStateMachine machine)
    {
        base.AddStates(machine);
        machine.AddState(new ArmsRaceRunningState());
        machine.AddState(new ArmsRaceWinnersState(Rules.WinnersDuration));
        machine.AddEnding(Rules, Rules.LevelUpTime);
    }

    protected override void LogTeamChange(RelayPlayer player)
    {
        base.LogTeamChange(player);
        FindLeaders();
    }

    protected override void OnPlayerKilled(HitEventArgs hit)
    {
        base.OnPlayerKilled(hit);
        if (StateMachine.CurrentState is ArmsRaceRunningState)
            CountKill(hit.WeaponParameters.Id, hit.Victim);
    }

    protected override void OnPlayerWasKilled(HitEventArgs hit, int takenDamage, int givenDamage)
    {
        base.OnPlayerWasKilled(hit, takenDamage, givenDamage);
        if (hit.WeaponParameters.Id.IsKnife())
            LoseLevel();
    }

    protected override void OnSuicide()
    {
        base.OnSuicide();
        LoseLevel();
    }

    /// <summary>Kills with another gun than the level's don't count. One with a knife is always enough.</summary>
    void CountKill(WeaponId weapon, RelayPlayer victim)
    {
        int level = LocalRoomPlayer.GetLevel();
        if (level >= Weapons.Count || (weapon != Weapons[level].Id && !weapon.IsKnife()))
            return;
        int kills = LocalRoomPlayer.IncrementLevelKills();
        bool wasLeader = victim == enemyLeader && sideLeader != LocalRoomPlayer;
        hasKilledLeader |= wasLeader;
        if ((wasLeader || weapon.IsKnife() || kills >= Weapons[level].Score) && ArmsRaceRpcHelper.Exists)
            ArmsRaceRpcHelper.Instance.SendLevelUp();
        PlayKillSound();
    }

    /// <summary>Whoever has won all weapons keeps them: the race may end a moment later, when the master client has just gone.</summary>
    void LoseLevel()
    {
        if (ArmsRaceRpcHelper.Exists && LocalRoomPlayer.GetLevel() < Weapons.Count)
            ArmsRaceRpcHelper.Instance.SendLevelDown();
    }

    void HandleLevelUp(RelayPlayer player)
    {
        int level = player.GetLevel();
        if (player.IsLocal && level < Weapons.Count)
        {
            GameView.GetView<ArmsRaceLevelUpIndicator>().ShowLevel(
                level == Weapons.Count - 1 ? LocalizedTerms.ArmsRace.LastLevel
                : hasKilledLeader ? LocalizedTerms.ArmsRace.LeaderKilled
                : LocalizedTerms.ArmsRace.NewWeapon.With(WeaponResources.LoadParameters(Weapons[level].Id).ShownName));
            hasKilledLeader = false;
            PlayClip(LevelUpClip);
            GiveLevelWeapon();
        }

        FindLeaders();
    }

    /// <summary>The leaders stay who they are until somebody rises.</summary>
    void HandleLevelDown(RelayPlayer player)
    {
        if (player.IsLocal)
            GiveLevelWeapon();
    }

    /// <summary>The level's weapon beside the knife, and no other.</summary>
    void GiveLevelWeapon()
    {
        int level = LocalRoomPlayer.GetLevel();
        if (LocalPlayer is not { } player || level >= Weapons.Count)
            return;
        WeaponId id = Weapons[level].Id;
        GiveWeaponById(id);
        if (id.SlotIndexOf() != WeaponIds.PrimarySlot)
            player.Weaponry.RemoveWeaponInSlot(WeaponIds.PrimarySlot);
        if (id.SlotIndexOf() != WeaponIds.PistolSlot)
            player.Weaponry.RemoveWeaponInSlot(WeaponIds.PistolSlot);
    }

    void FindLeaders()
    {
        enemyLeader = FindLeader(LocalTeam == Team.Ct ? Team.Tr : Team.Ct);
        sideLeader = FindLeader(LocalTeam);
        MarkLeader();
    }

    RelayPlayer? FindLeader(Team side) =>
        RelayNetwork.Client.Room!.Players.PlayersOfTeam(side).SortByRank(PlayerRanking).FirstOrDefault() is { } best && best.GetLevel() > 0 ? best : null;

    /// <summary>Only the others of a side hunt: its own leader sees nobody marked.</summary>
    void MarkLeader() =>
        highlight.Target = enemyLeader != null && sideLeader != LocalRoomPlayer ? PlayerManager.Instance.GetPlayer(enemyLeader.ActorNumber) : null;
}
