using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>A mode without rules of its own: two sides fight for some time, and the dead come back. It shows whether the match itself holds.</summary>
public sealed class PlainController : BrawlController
{
    public const string ModeName = "Plain";

    /// <summary>For <see cref="GameModeResources.Replace"/>: no menu offers this mode.</summary>
    public static GameMode Mode { get; } = new(ModeName, new PlainSettings(), static rules => new PlainController { Settings = rules });

    public override bool BuyingEnabled => false;

    public override bool BuyingAllowed => false;

    public override bool WeaponDropsEnabled => true;

    protected override float SpawnProtection => Rules.UntouchableDuration;

    PlainSettings Rules => (PlainSettings)Settings;

    public override bool CanBuy(WeaponParameters weapon) => false;

    /// <summary>Any gun of the match, so that all of them are tried.</summary>
    public override void OnLocalPlayerInstantiated(PlayerController player)
    {
        base.OnLocalPlayerInstantiated(player);
        GiveWeaponById(WeaponParametersTable.OfType<GunParameters>().RandomElement()!.Id);
    }

    /// <summary>What fell in the warm-up is cleared away.</summary>
    public override void OnStateEntered(IGameState state)
    {
        base.OnStateEntered(state);
        if (state.Id == GameStateId.Running && RelayNetwork.Client.IsMasterClient && WeaponDropManager.Exists)
            WeaponDropManager.Instance.RequestClear();
    }

    /// <summary>Whoever fires gives up the protection.</summary>
    protected override void OnPlayerInput(in PlayerInput input)
    {
        base.OnPlayerInput(input);
        if (input.Fire && !IsSpawnProtectionCancelled)
            CancelSpawnProtection();
    }

    protected override void WireViews()
    {
        base.WireViews();
        GameView.GetView<TeamGameStatsView>().SetTimeVisible(true);
        GameView.GetView<TeamGameStatsView>().Show();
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
        base.AddStates(machine);
        machine.AddState(new PlainRunningState(Rules.RunningDuration));
        machine.AddState(new ArmsRaceWinnersState(Rules.WinnersDuration));
    }

    protected override IEnumerator<Wait> DeathRoutine(HitEventArgs hit, int takenDamage, int givenDamage) => AfterSuicideRoutine();
}
