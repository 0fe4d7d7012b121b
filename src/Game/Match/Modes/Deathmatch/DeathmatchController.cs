/*
 * Runs a fight between two sides in which kills make the team score and players choose their
 * weapons anew in each life. A new body gets the remembered guns and a short time to buy, and
 * whatever is bought replaces what is remembered. Kills reach CountPoint from two handlers, which
 * pass those that fell in time to SidePoints; the score comes back through OnTeamScoreChanged,
 * which refreshes the display.
 */
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Match;

/// <summary>Two sides fight for some minutes. The dead are back at once, with any weapon they like.</summary>
public sealed class DeathmatchController : BrawlController
{
    static readonly GunType[] FirstGuns = [GunType.Heavy, GunType.Rifles, GunType.Smg];

    readonly SidePoints points = new();

    /// <summary>What the player has chosen for all further lives of this match.</summary>
    WeaponId? primary;
    /// <summary>
    /// Null until a pistol has been given through GiveWeapon; until then each life starts with the
    /// default one from the settings.
    /// </summary>
    WeaponId? pistol;

    /// <summary>The shop has been shown in a life before this one.</summary>
    bool knowsShop;

    public override bool BuyingEnabled => true;

    /// <summary>
    /// Counts from the local spawn, and the end is excluded: with 10 seconds and a spawn at 100,
    /// buying stops at 110.
    /// </summary>
    public override bool BuyingAllowed => World.Clock.Time - LocalSpawnTime < Rules.WeaponBuyDuration;

    protected override string ShopHours => LocalizedTerms.Deathmatch.ShopHours.With(Rules.WeaponBuyDuration);

    public override string SourceOfExperience => LocalizedTerms.Deathmatch.Experience;

    protected override float SpawnProtection => Rules.UntouchableDuration;

    DeathmatchSettings Rules => (DeathmatchSettings)Settings;

    public override bool CanBuy(WeaponParameters weapon) => true;

    public override void GiveWeapon(WeaponParameters weapon)
    {
        ArgumentNullException.ThrowIfNull(weapon);
        base.GiveWeapon(weapon);
        // Only these two slots are remembered; a weapon of any other slot is given for this life
        // alone.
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
        // The last master client may have left before writing its newest points. This client has
        // counted them too, and writes them if it knows of more than the room.
        points.Publish();
    }

    public override void OnLocalPlayerInstantiated(PlayerController player)
    {
        base.OnLocalPlayerInstantiated(player);
        // Drawn at random only in the first life without a choice, then kept, so the player
        // doesn't get a different gun after each death.
        primary ??= WeaponManager.Instance.PickRandomGun(FirstGuns);
        GiveWeaponById(pistol ?? Rules.DefaultPistolId);
        GiveWeaponById(primary.Value);
        GameView.GetView<WeaponBuyButton>().ShowInPassing(knowsShop);
        knowsShop = true;
        StartWeaponBuyWindow(RelayNetwork.Client.ServerTime, Rules.WeaponBuyDuration);
    }

    protected override void WireViews()
    {
        base.WireViews();
        GameView.GetView<TeamGameStatsView>().SetTimeVisible(false);
        GameView.GetView<TeamGameStatsView>().Show();
        GameView.GetView<WeaponBuyButton>().SetCaption(static () => LocalizedTerms.WeaponBuy.Choose);
        GameView.GetView<WeaponBuyView>().SetTimeLeftTitle(static () => LocalizedTerms.WeaponBuy.Choose);
    }

    protected override string GoalOf(Team side) => side == Team.Ct ? LocalizedTerms.Deathmatch.GoalOfDefenders : LocalizedTerms.Deathmatch.GoalOfAttackers;

    protected override void AddStates(GameStateMachine machine)
    {
        base.AddStates(machine);
        machine.AddState(new DeathmatchRunningState(Rules.DeathMatchDuration));
        machine.AddState(new DeathmatchWinnersState(Rules.WinnersDuration));
        machine.AddEnding(Rules, Rules.LevelUpDuration);
    }

    /// <summary>
    /// In any state but the fight the cast gives null, which isn't true, so the base rule decides
    /// alone. In the fight, with 3.5 seconds left and a wait of 3, only 0.5 would remain: less than
    /// the one second required, so no new life.
    /// </summary>
    protected override bool HasLifeIn(float seconds) => base.HasLifeIn(seconds) && (StateMachine.CurrentState as DeathmatchRunningState)?.IsClosingIn(seconds) != true;

    protected override void OnTeamScoreChanged(Team team)
    {
        base.OnTeamScoreChanged(team);
        ShowTeamScores();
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
        // The personal score is added only here, for the local player's own kills;
        // OnOtherPlayerKilled adds to the side's points alone.
        LocalRoomPlayer.AddPlayerScore(1);
        PlayKillSound();
        CountPoint(hit);
    }

    protected override void OnOtherPlayerKilled(HitEventArgs hit)
    {
        base.OnOtherPlayerKilled(hit);
        CountPoint(hit);
    }

    void CountPoint(HitEventArgs hit)
    {
        // The time of the hit decides, not when the news arrives: in a fight of 300 seconds begun
        // at server time 1000, a hit at 1300 counts even if heard of at 1301, provided the fight
        // is still the current state.
        if (StateMachine.CurrentState is DeathmatchRunningState fight && fight.IsInTime(hit.HitTime))
            points.Count(hit.Shooter.GetBodyTeam());
    }
}
