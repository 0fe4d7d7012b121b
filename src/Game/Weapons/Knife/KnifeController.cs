/*
 * Runs a carried knife: Activate starts the state at TryToSwitch, and each ApplyInput advances it
 * through Switching to Ready before it handles stabbing and inspecting. A stab waits only for the
 * time since lastHitTime, not for the state, which holds back just the inspection by the reload
 * control. Setup must come before the first stab because it makes the caster, and a player must be
 * attached because Carrier throws without one.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Weapons;

/// <summary>The weapon that everybody has. One can stab at any time, also while it is being taken out.</summary>
public sealed class KnifeController : WeaponController
{
    /// <summary>How far a stab scratches walls. Metres.</summary>
    const float ScratchReach = 1.2f;

    /// <summary>After the knife was taken, the hands may be late by so much. Seconds.</summary>
    const float HandsCatchUp = 0.5f;

    /// <summary>
    /// One instance serves every BuildSnapshot call and is overwritten by the next, so whoever
    /// keeps it sees its time change.
    /// </summary>
    readonly KnifeSnapshot snapshot = new();
    readonly StateHolder<KnifeState> state = new();
    HitCaster caster = null!;
    float lastHitTime;

    public override WeaponCategory Category => WeaponCategory.Knife;

    public new KnifeParameters Parameters => (KnifeParameters)base.Parameters;

    PlayerController Carrier => Player ?? throw new InvalidOperationException($"{this} is in nobody's hands.");

    public override void Setup(WeaponAssets assets)
    {
        base.Setup(assets);
        caster = new HitCaster(World.Physics);
    }

    public override void AttachToPlayer(PlayerController player)
    {
        base.AttachToPlayer(player);
        // An earlier carrier's stab must not delay the new one; from zero, the first needs only
        // Time to have reached HitInterval.
        lastHitTime = 0;
    }

    public override void Activate(float time)
    {
        base.Activate(time);
        state.SetState(KnifeState.TryToSwitch, Time);
    }

    public override bool CanDrop() => false;

    public override void ApplyInput(in WeaponInput input, float deltaTime, float time)
    {
        base.ApplyInput(input, deltaTime, time);
        UpdateState();
        // Fire stays true while the control is held, so holding it stabs again whenever
        // HitInterval has passed.
        if (input.Fire && Time - lastHitTime >= Parameters.HitInterval)
            Stab();
        if (input.Inspect || (input.Reload && Parameters.Inspectable && state.Current == KnifeState.Ready))
            Carrier.BodyAnim.Inspect();
    }

    public override WeaponSnapshot BuildSnapshot()
    {
        snapshot.Time = Time;
        return snapshot;
    }

    void UpdateState()
    {
        // One step a call at most: the first moves to Switching, and only a later one can ask for
        // the take animation. That is asked for again while the body doesn't show it, but only
        // within HandsCatchUp, and not once TakeDuration has passed.
        float elapsed = Time - state.ChangeTime;
        if (state.Current == KnifeState.TryToSwitch)
            state.SetState(KnifeState.Switching, Time);
        else if (state.Current == KnifeState.Switching && elapsed > Parameters.TakeDuration)
            state.SetState(KnifeState.Ready, Time);
        else if (state.Current == KnifeState.Switching && elapsed < HandsCatchUp && !Carrier.BodyAnim.IsInTakeState(Name))
            Carrier.BodyAnim.PlayTake((int)Id);
    }

    void Stab()
    {
        lastHitTime = Time;
        Carrier.BodyAnim.SetAttackVariant(World.Random.Range(0, 2));
        Carrier.BodyAnim.Shoot();

        Transform eyes = Carrier.Aim.AimPivot;
        PlayerHitController own = Carrier.HitController;
        var parameters = new KnifeHitParameters(Parameters.ArmorPenetration, Parameters.HitImpulse, Parameters.Damage, Parameters.BackDamage);
        // Scratches come from a cast of their own along the view, so walls are marked whether or
        // not a victim is found.
        SurfaceHit[] scratches = caster.CastHit(eyes.Position, eyes.Forward, parameters, own, ScratchReach).CopySurfaceHits();
        // The sampler has already put the damage into the hit, back stabs included; victim is set
        // whenever it returns true.
        if (KnifeHitSampler.Sample(World.Physics, eyes, own, Parameters.HitParameters, parameters, out HitboxHit hit, out PlayerHitController? victim))
            victim!.Hit(new HitData { Origin = eyes.Position, Direction = eyes.Forward, WeaponId = Id, SkinId = SkinId, Hits = [hit] }, own);
        SurfaceImpactsEmitter.Instance.Emit(Id, scratches, ViewMode);
    }
}
