namespace Quorvane.Zandrove.Weapons;

/// <summary>
/// Looking through a sight. A scope fills the view at once, and leaves it after each shot until the gun is ready again. A
/// collimator sight comes before the eye within a moment.
/// </summary>
public sealed partial class GunController
{
    /// <summary>The carrier sees the world through a scope, and neither arms nor gun.</summary>
    public bool IsScoped => Parameters.SightType == SightType.SniperScope && aim.Current == AimState.Aiming;

    /// <summary>Hands that defuse the bomb hold no sight before the eye.</summary>
    bool MayUseSight => state.Current == GunState.Ready && !Carrier.Weaponry.IsKitInUse;

    bool IsCollimatorAiming => Parameters.SightType == SightType.CollimatorSight && aim.Current != AimState.NotAiming;

    /// <summary>Pressed while the sight was on its way: it turns round when it has arrived.</summary>
    bool turnsSightRound;

    /// <param name="hasInput">False for copies: their states are those of the carrier.</param>
    void UpdateAim(bool hasInput)
    {
        if (Parameters.SightType == SightType.SniperScope)
            UpdateScope(hasInput);
        else if (Parameters.SightType == SightType.CollimatorSight)
            UpdateCollimator(hasInput);
    }

    void UpdateScope(bool hasInput)
    {
        if (hasInput)
        {
            bool isReady = MayUseSight && Time - LastShotTime >= secondsPerShot;
            AimState next = aim.Current switch
            {
                AimState.Aiming when !isReady => AimState.AimingReload,
                AimState.Aiming when Input.Aim => AimState.NotAiming,
                AimState.AimingReload when isReady => AimState.Aiming,
                AimState.NotAiming when isReady && Input.Aim => AimState.Aiming,
                _ => aim.Current,
            };
            if (next != aim.Current)
                aim.SetState(next, Time);
        }

        SoundScope(IsScoped);
    }

    void UpdateCollimator(bool hasInput)
    {
        GunSightViewParameters view = Parameters.GunSightViewParameters;
        float elapsed = Time - aim.ChangeTime;
        bool isMoving = aim.Current is AimState.StartingAiming or AimState.FinishingAiming;
        bool turns = hasInput && Input.Aim != turnsSightRound;
        turnsSightRound = isMoving && turns;
        switch (aim.Current)
        {
            case AimState.Aiming:
                SightController.SetProgress(1, SightMotion.Neared);
                HideSight(1);
                if (hasInput)
                    LeaveCollimator(turns);
                break;
            case AimState.StartingAiming:
                float nearing = Share(elapsed, view.AimingStartDuration);
                HideSight(nearing);
                SightController.SetProgress(nearing, SightMotion.Neared);
                if (hasInput && nearing >= 1)
                    aim.SetState(AimState.Aiming, Time);
                break;
            case AimState.FinishingAiming:
                float leaving = Share(elapsed, view.AimingEndDuration);
                ShowSight(leaving);
                SightController.SetProgress(1 - leaving, SightMotion.Default);
                if (hasInput && leaving >= 1)
                {
                    aim.SetState(AimState.NotAiming, Time);
                    Carrier.BodyAnim.SetAiming(false);
                }

                break;
            case AimState.NotAiming:
                ShowSight(1);
                SightController.SetProgress(0, SightMotion.Default);
                if (!turns || !MayUseSight)
                    break;
                aim.SetState(AimState.StartingAiming, Time);
                Carrier.BodyAnim.SetAiming(true);
                Carrier.BodyAnim.StartAiming();
                break;
        }

        static float Share(float elapsed, float duration) => duration > 0 ? Math.Min(elapsed / duration, 1) : 1;
    }

    /// <summary>The sight goes down when its user wants it to, and at once when the gun has something else to do.</summary>
    void LeaveCollimator(bool turns)
    {
        if (!MayUseSight)
        {
            ResetSights();
        }
        else if (turns)
        {
            aim.SetState(AimState.FinishingAiming, Time);
            Carrier.BodyAnim.CancelAiming();
        }
    }

    /// <summary>Parts that would cover the view vanish on the way to the eye, and the dot appears.</summary>
    void HideSight(float progress)
    {
        GunSightViewParameters view = Parameters.GunSightViewParameters;
        if (progress > view.SightDisableNT)
            SetPart(WeaponPart.Sight, false);
        if (progress > view.SightLensDisableNT)
        {
            SetPart(WeaponPart.SightLens, false);
            SetPart(WeaponPart.SightReticle, true);
        }

        if (progress > Math.Min(view.SightDisableNT, view.SightLensDisableNT))
            SoundScope(true);
    }

    void ShowSight(float progress)
    {
        GunSightViewParameters view = Parameters.GunSightViewParameters;
        if (progress > view.SightEnableNT)
            SetPart(WeaponPart.Sight, true);
        if (progress > view.SightLensEnableNT)
        {
            SetPart(WeaponPart.SightLens, true);
            SetPart(WeaponPart.SightReticle, false);
        }

        if (progress > Math.Min(view.SightEnableNT, view.SightLensEnableNT))
            SoundScope(false);
    }

    void ResetSights()
    {
        turnsSightRound = false;
        if (aim.Current != AimState.NotAiming)
        {
            aim.SetState(AimState.NotAiming, Time);
            Carrier.BodyAnim.SetAiming(false);
        }

        SoundScope(false);
        SightController.SetProgress(0, SightMotion.Default);
        SetPart(WeaponPart.Sight, true);
        SetPart(WeaponPart.SightLens, true);
        SetPart(WeaponPart.SightReticle, false);
    }

    void SetPart(WeaponPart part, bool visible)
    {
        if (Map.GetPart(part) is { } found && found.Active != visible)
            found.Active = visible;
    }

    /// <summary>Heard only when it changes.</summary>
    void SoundScope(bool isIn)
    {
        if (isIn)
            sounds.PlayScopeIn();
        else
            sounds.PlayScopeOut();
    }
}
