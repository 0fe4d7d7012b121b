/*
 * Sets the frame for modes in which the dead return after a fixed wait until the match is decided.
 * The transitions lead from waiting and warm-up through one fight to winners and statistics, and a
 * subclass supplies the states for the fight and the winners. HasLifeIn is the one rule behind
 * both spawning and what the dead are told, so an override changes both.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Match;

/// <summary>A mode without rounds: one long fight, in which the dead are soon back. It adds its own running state and winners.</summary>
public abstract class BrawlController : GameController
{
    const string KillSound = "announcements/kill";

    /// <summary>
    /// Zero seconds asks about this very moment. The basic answer compares state ids, so it relies
    /// on those before Winners having lower numbers.
    /// </summary>
    public override bool CanSpawn => HasLifeIn(0);

    public override bool WeaponDropsEnabled => false;

    BrawlSettings Rules => (BrawlSettings)Settings;

    public override void OnLocalPlayerInstantiated(PlayerController player)
    {
        base.OnLocalPlayerInstantiated(player);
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

    protected override GameStateTransitions CreateTransitions() =>
        GameStateTransitions.Create(GameStateId.WaitingForPlayers, static () => GameStateId.WarmUp)
            .Add(GameStateId.WarmUp, GameStateId.Starting)
            .Add(GameStateId.Starting, GameStateId.Running)
            .Add(GameStateId.Running, GameStateId.Winners)
            .Add(GameStateId.Winners, GameStateId.Statistics)
            .AddEnding();

    /// <summary>
    /// Running and Winners have transitions above but get no state here: the subclass must add
    /// both, and the ending, as DeathmatchController does.
    /// </summary>
    protected override void AddStates(GameStateMachine machine)
    {
        machine.AddState(new WaitingForPlayersState());
        machine.AddState(new WarmUpState(Rules.WarmupDuration));
        machine.AddState(new StartingState(Rules.StartingDuration));
        machine.AddState(new StatisticsState(Rules.StatisticsDuration));
    }

    /// <summary>Whether the dead come to life in so many seconds, as far as one knows now.</summary>
    protected virtual bool HasLifeIn(float seconds) => CurrentStateId < GameStateId.Winners;

    protected void PlayKillSound() => PlaySoundEvent(KillSound);

    /// <summary>
    /// The killer is shown first and the respawn wait starts only afterwards, so a death by
    /// another's hand keeps a player out longer than RespawnTime alone.
    /// </summary>
    protected override IEnumerator<Wait> DeathRoutine(HitEventArgs hit, int takenDamage, int givenDamage)
    {
        yield return Wait.For(ShowKiller(hit, takenDamage, givenDamage, TellNextLife));
        yield return Wait.For(AfterSuicideRoutine());
    }

    void TellNextLife()
    {
        NextLifeView plate = GameView.GetView<NextLifeView>();
        // Only a forecast for the text: the routine calls SpawnPlayer after the wait whichever
        // branch is taken here.
        if (HasLifeIn(Rules.RespawnTime))
            plate.Tell(LocalizedTerms.Match.BackSoon, Rules.RespawnTime);
        else
            plate.Tell(LocalizedTerms.Match.EndsSoon);
    }

    protected override IEnumerator<Wait> AfterSuicideRoutine()
    {
        yield return Wait.For(LookOn(Rules.RespawnTime));
        SpawnPlayer();
    }
}
