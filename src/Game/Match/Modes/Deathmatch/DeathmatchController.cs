using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Match;

/// <summary>Two sides fight for some minutes. The dead are back at once, with any weapon they like.</summary>
public sealed class DeathmatchController : GameController
{
    const string KillSound = "announcements/kill";

    static readonly GunType[] firstGuns = [GunType.Heavy, GunType.Rifles, GunType.Smg];

    readonly SidePoints points = new();

    /// <summary>What the player has chosen for all further lives of this match.</summary>
    WeaponId? primary;
    WeaponId? pistol;

    public override bool CanSpawn => CurrentStateId < GameStateId.Winners;

    public override bool BuyingEnabled => true;

    public override bool BuyingAllowed => World.Clock.Time - LocalSpawnTime < Rules.WeaponBuyDuration;

    public override bool WeaponDropsEnabled => false;

    protected override float SpawnProtection => Rules.UntouchableDuration;

    DeathmatchSettings Rules => (DeathmatchSettings)Settings;

    public override bool CanBuy(WeaponParameters weapon) => true;

    public override void GiveWeapon(WeaponParameters weapon)
    {
        ArgumentNullException.ThrowIfNull(weapon);
        base.GiveWeapon(weapon);
        switch (weapon.Id.SlotIndexOf())
        {
            case WeaponIds.PrimarySlot:
                primary = weapon.Id;
                break;
            case WeaponIds.PistolSlot:
                pistol = weapon.Id;
                break;
        }
    }

    public override void OnStateMachineStarted()
    {
        base.OnStateMachineStarted();
        ShowTeamScores();
    }

    public override void OnMasterClientSwitched(RelayPlayer newMaster)
    {
        base.OnMasterClientSwitched(newMaster);
        points.Publish();
    }

    public override void OnLocalPlayerInstantiated(PlayerController player)
    {
        base.OnLocalPlayerInstantiated(player);
        primary ??= WeaponManager.Instance.PickRandomGun(firstGuns);
        GiveWeaponById(pistol ?? Rules.DefaultPistolId);
        GiveWeaponById(primary.Value);
        StartWeaponBuyWindow(RelayNetwork.Client.ServerTime, Rules.WeaponBuyDuration);
        CancelSpawnProtectionAfter(SpawnProtection);
    }

    protected override void SetUpManagers()
    {
        base.SetUpManagers();
        WeaponManager.Instance.SetUnlimitedReserve(true);
    }

    protected override void AfterSetUp()
    {
        base.AfterSetUp();
        PrepareSound(KillSound);
    }

    protected override void WireViews()
    {
        base.WireViews();
        GameView.GetView<TeamGameStatsView>().SetTimeVisible(false);
        GameView.GetView<TeamGameStatsView>().Show();
        GameView.GetView<WeaponBuyButton>().SetCaption(static () => LocalizedTerms.WeaponBuy.Choose);
        GameView.GetView<WeaponBuyView>().SetTimeLeftTitle(static () => LocalizedTerms.WeaponBuy.Choose);
    }

    protected override GameStateTransitions CreateTransitions() =>
        GameStateTransitions.Create(GameStateId.WaitingForPlayers, static () => GameStateId.WarmUp)
            .Add(GameStateId.WarmUp, GameStateId.Starting)
            .Add(GameStateId.Starting, GameStateId.Running)
            .Add(GameStateId.Running, GameStateId.Winners)
            .Add(GameStateId.Winners, GameStateId.Statistics)
            .Add(GameStateId.Statistics, GameStateId.Finished);

    protected override void AddStates(GameStateMachine machine)
    {
        machine.AddState(new WaitingForPlayersState());
        machine.AddState(new WarmUpState(Rules.WarmupDuration));
        machine.AddState(new StartingState(Rules.StartingDuration));
        machine.AddState(new DeathmatchRunningState(Rules.DeathMatchDuration));
        machine.AddState(new DeathmatchWinnersState(Rules.WinnersDuration));
        machine.AddState(new StatisticsState(Rules.StatisticsDuration));
    }

    protected override void OnTeamScoreChanged(Team team)
    {
        base.OnTeamScoreChanged(team);
        ShowTeamScores();
    }

    protected override void OnJoinedTeam()
    {
        base.OnJoinedTeam();
        SpawnPlayer();
    }

    protected override void OnChangedTeam()
    {
        base.OnChangedTeam();
        if (LocalPlayer != null)
            RequestDie();
        else
            SpawnPlayer();
    }

    /// <summary>Who moves or fires gives up the protection. Looking around doesn't end it.</summary>
    protected override void OnPlayerInput(in PlayerInput input)
    {
        base.OnPlayerInput(input);
        if (!IsSpawnProtectionCancelled && (input.Jump || input.Fire || input.MoveX != 0 || input.MoveY != 0))
            CancelSpawnProtection();
    }

    protected override void OnPlayerKilled(HitEventArgs hit)
    {
        base.OnPlayerKilled(hit);
        LocalRoomPlayer.AddPlayerScore(1);
        PlaySoundEvent(KillSound);
        CountPoint(hit);
    }

    protected override void OnOtherPlayerKilled(HitEventArgs hit)
    {
        base.OnOtherPlayerKilled(hit);
        CountPoint(hit);
    }

    protected override IEnumerator<Wait> DeathRoutine(HitEventArgs hit, int takenDamage, int givenDamage)
    {
        yield return Wait.For(ShowKiller(hit, takenDamage, givenDamage));
        yield return Wait.For(AfterSuicideRoutine());
    }

    protected override IEnumerator<Wait> AfterSuicideRoutine()
    {
        yield return Wait.Seconds(Rules.RespawnTime);
        SpawnPlayer();
    }

    void CountPoint(HitEventArgs hit)
    {
        if (StateMachine.CurrentState is DeathmatchRunningState fight && fight.IsInTime(hit.HitTime))
            points.Count(hit.Shooter.GetBodyTeam());
    }
}
