namespace Quorvane.Zandrove.Weapons;

/// <summary>Reloading: a magazine at once, or round after round.</summary>
public sealed partial class GunController
{
    int roundsBegun;
    bool isRoundPending;

    /// <summary>How near the next magazine is to being in, from 0 to 1. Null while none is changed.</summary>
    public float? MagazineChange => state.Current == GunState.Reloading && Parameters.ReloadType == ReloadType.Magazine && Time - state.ChangeTime < Parameters.MagazineInsertTime
        ? Math.Max(0, Time - state.ChangeTime) / Parameters.MagazineInsertTime
        : null;

    bool CanReload() =>
        state.Current == GunState.Ready && ReserveAmmo > 0 && MagazineAmmo < Parameters.Ammunition.MagazineCapacity
        && (Parameters.SightType != SightType.CollimatorSight || aim.Current is AimState.Aiming or AimState.NotAiming);

    /// <summary>Waits until the last shot has rung out. A sight before the eye goes away at once.</summary>
    void ReloadEmpty()
    {
        if (IsCollimatorAiming)
        {
            BeginReload();
            return;
        }

        sounds.StopShots();
        state.SetState(GunState.PreReload, Time);
    }

    void BeginReload()
    {
        roundsBegun = 0;
        isRoundPending = true;
        sounds.StopShots();
        Carrier.BodyAnim.Reload();
        state.SetState(GunState.Reloading, Time);
    }

    /// <summary>Rounds that are left in the old magazine go back to the others.</summary>
    void UpdateMagazineReload(float elapsed)
    {
        if (elapsed < HandsCatchUp && !Carrier.BodyAnim.IsInReloadState(Name))
        {
            Carrier.BodyAnim.SetActiveWeaponId((int)Id);
            Carrier.BodyAnim.Reload();
        }

        if (elapsed > Parameters.MagazineInsertTime && isRoundPending)
        {
            isRoundPending = false;
            int rounds = ReserveAmmo + MagazineAmmo;
            MagazineAmmo = (short)Math.Min(rounds, Parameters.Ammunition.MagazineCapacity);
            ReserveAmmo = (short)(rounds - MagazineAmmo);
        }

        if (elapsed > Parameters.ReloadDuration)
            state.SetState(GunState.Ready, Time);
    }

    void UpdateRoundReload(float elapsed)
    {
        float inRound = elapsed - Parameters.ReloadStartOffset - (roundsBegun * Parameters.RoundInsertDuration);
        if (isRoundPending && inRound > Parameters.RoundInsertOffset)
        {
            isRoundPending = false;
            MagazineAmmo++;
            ReserveAmmo--;
            if (ReserveAmmo == 0 || MagazineAmmo == Parameters.Ammunition.MagazineCapacity)
            {
                state.SetState(GunState.Ready, Time);
                Carrier.BodyAnim.FinishReload();
                return;
            }
        }

        if (inRound <= Parameters.RoundInsertDuration)
            return;
        roundsBegun++;
        isRoundPending = true;
        Carrier.BodyAnim.InsertRound();
    }
}
