using System.Collections.Immutable;
using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>What others ask of the animator. The weapon layer's states are named by what is done and with which weapon.</summary>
public sealed partial class BodyAnimController
{
    const int WeaponLayer = 1;

    /// <summary>A weapon at rest can do without its moving parts.</summary>
    const string LowDetailStatePrefix = "Idle";
    const string ReloadStatePrefix = "Reload";
    const string TakeStatePrefix = "Take";

    static readonly ImmutableArray<string> WeaponStatePrefixes =
        [LowDetailStatePrefix, ReloadStatePrefix, "Finish", TakeStatePrefix, "Shoot", "Inspect", "Aim", "Action"];

    /// <summary>Grows from 0 to 1 with each double step that the legs show.</summary>
    public float GetGaitPhase() => Animator.GetFloat(BodyAnimParameters.GaitPhase);

    /// <summary>Upright, on the ground, and nowhere on their way.</summary>
    public bool StandsStill =>
        Animator.GetFloat(BodyAnimParameters.MotionSpeed) < 0.1f && Animator.GetFloat(BodyAnimParameters.Stance) > 0.9f && Animator.GetFloat(BodyAnimParameters.AirPose) == 0;

    /// <summary>Where the legs go against the model, to the right and ahead. 1 is a full run upright; whoever crouches doesn't run.</summary>
    public Vector2 GetRun()
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(Animator.GetFloat(BodyAnimParameters.HipTurn) * RightAngle));
        float x = Animator.GetFloat(BodyAnimParameters.MotionX), y = Animator.GetFloat(BodyAnimParameters.MotionY);
        return new Vector2((x * cos) + (y * sin), (y * cos) - (x * sin)) * (Math.Clamp(Animator.GetFloat(BodyAnimParameters.Stance), 0, 1) / fullSpeed);
    }

    /// <summary>What a layer does. The result is valid until the next question. Null on a copy that has received nothing.</summary>
    public AnimatorLayerState? GetLayerState(int layer) =>
        driveMode == BodyAnimDriveMode.Synchronized ? stateSync.GetReceivedLayerState(layer) : GetLiveLayerState(layer);

    public AnimatorLayerState GetLiveLayerState(int layer)
    {
        AnimatorStateInfo state = Animator.CurrentState(layer);
        liveLayerState.Layer = layer;
        liveLayerState.StateHash = state.Hash;
        liveLayerState.NormalizedTime = state.Time;
        liveLayerState.FromSnapshot = false;
        return liveLayerState;
    }

    /// <summary>What a layer does, or what it fades into: what is held in the hands moves with that. Null as above.</summary>
    public AnimatorLayerState? GetComingState(int layer)
    {
        if (driveMode == BodyAnimDriveMode.Synchronized)
            return stateSync.GetReceivedLayerState(layer);
        AnimatorLayerState state = GetLiveLayerState(layer);
        if (!Animator.IsInTransition(layer))
            return state;
        AnimatorStateInfo coming = Animator.NextState(layer);
        state.StateHash = coming.Hash;
        state.NormalizedTime = coming.Time;
        return state;
    }

    public bool IsInLowDetailState(string weaponName) =>
        !Animator.IsInTransition(WeaponLayer) && Animator.CurrentState(WeaponLayer).Hash == Animator.Hash(LowDetailStatePrefix, weaponName);

    public bool IsInReloadState(string weaponName) => ComingState() == Animator.Hash(ReloadStatePrefix, weaponName);

    public bool IsInTakeState(string weaponName) => ComingState() == Animator.Hash(TakeStatePrefix, weaponName);

    /// <summary>Whether the weapon layer shows anything that is done with this weapon.</summary>
    public bool IsInWeaponState(string weaponName) => IsStateOf(weaponName, Animator.CurrentState(WeaponLayer).Hash);

    /// <summary>Whether the owner's hands do anything with this weapon, as an update tells.</summary>
    public static bool IsInWeaponState(BodyAnimSnapshotMessage played, string weaponName) =>
        played.Layers.Length > WeaponLayer && IsStateOf(weaponName, played.Layers[WeaponLayer].StateHash);

    static bool IsStateOf(string weaponName, int state)
    {
        foreach (string prefix in WeaponStatePrefixes)
        {
            if (state == Animator.Hash(prefix, weaponName))
                return true;
        }

        return false;
    }

    /// <summary>The hands don't show this weapon yet.</summary>
    public bool IsWeaponAnimationPending(string weaponName) =>
        (Animator.IsInTransition(WeaponLayer) && Animator.NextState(WeaponLayer).Hash == Animator.Hash(TakeStatePrefix, weaponName))
        || !IsInWeaponState(weaponName);

    int ComingState() => Animator.IsInTransition(WeaponLayer) ? Animator.NextState(WeaponLayer).Hash : Animator.CurrentState(WeaponLayer).Hash;
}
