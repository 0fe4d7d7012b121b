using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Settings.Controls;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// What the player aims with: the crosshair, whose arms stand where shots may stray to, or what is seen through the sight of the gun
/// in hand.
/// </summary>
public sealed class AimView : HudComponentView
{
    static readonly Logger Log = Logger.Create(typeof(AimView));

    const float SecondsToMakeWay = 0.12f;

    CrosshairImage crosshair = null!;
    ScopeOverlay scope = null!;
    CollimatorOverlay collimator = null!;
    Camera? camera;
    double armsReturnAt;

    internal CrosshairImage Crosshair => crosshair;

    public static AimView Add(SceneObject canvas)
    {
        SceneObject root = canvas.AddElement("Aim", Rectangle.Fill());
        return root.Add(new AimView
        {
            scope = ScopeOverlay.Add(root),
            collimator = CollimatorOverlay.Add(root),
            crosshair = root.AddElement("Crosshair", Rectangle.At(Corner.Center, 0, 0, 2, 2)).Add(new CrosshairImage { TakesPointer = false }),
        });
    }

    /// <summary>The crosshair's arms leave their place to a mark for a moment.</summary>
    public void MakeWay()
    {
        armsReturnAt = World.Clock.Time + SecondsToMakeWay;
        crosshair.ShowsArms = false;
    }

    public void SetStyle(SightStyle style) => crosshair.Style = style;

    /// <summary>A text that names no colour changes nothing.</summary>
    public void SetColor(string color)
    {
        if (string.IsNullOrEmpty(color))
            return;
        if (Color.TryParse(color, out Color parsed))
            crosshair.Color = parsed;
        else
            Log.Error($"The crosshair stays as it is: its colour must look like \"#64E08A\", not like {color}");
    }

    public override void Update(float seconds) => crosshair.ShowsArms = World.Clock.Time >= armsReturnAt;

    public override void SetPlayer(PlayerController? player)
    {
    }

    public override void UpdateView(PlayerController player)
    {
        if (player.ArmsAnimation.IsLastWeaponSeen)
        {
            ShowOnly(null, crosshair.Owner.Active);   // the next weapon's would stand over the last one
            return;
        }

        switch (player.Weaponry.CurrentWeapon)
        {
            case null:
                return;
            case GunController { Parameters.SightType: SightType.SniperScope } gun:
                if (gun.CurrentAimState == AimState.Aiming)
                    ShowScope(gun.GetCrosshairSpread().SpreadAngle);
                else
                    ShowOnly(null);   // from the hip there is nothing to aim with
                return;
            case GunController { Parameters.SightType: SightType.CollimatorSight, CurrentAimState: not AimState.NotAiming } gun:
                ShowSight(gun.CurrentAimState, gun.SightController.SightProgress);
                return;
            case var weapon:
                ShowOnly(null, showsCrosshair: !player.Weaponry.IsAtBomb);
                if (crosshair.Style is SightStyle.DefaultDynamic or SightStyle.ClassicDynamic)
                    ShowSpread(weapon.GetCrosshairSpread());
                return;
        }
    }

    /// <param name="spread">Degrees by which a shot may stray.</param>
    public void ShowScope(float spread)
    {
        ShowOnly(scope);
        scope.ShowSpread(spread);
    }

    /// <param name="progress">From 0 to 1: how near the sight is to the eye.</param>
    public void ShowSight(AimState state, float progress)
    {
        ShowOnly(collimator);
        collimator.ShowSight(state, progress);
    }

    void ShowOnly(View? overlay, bool showsCrosshair = false)
    {
        scope.SetVisible(overlay == scope);
        collimator.SetVisible(overlay == collimator);
        crosshair.Owner.Active = showsCrosshair;
    }

    void ShowSpread(CrosshairSpread angles)
    {
        if (!camera.Exists())
        {
            if (!MainCamera.Exists)
                return;   // nobody looks into this world
            camera = MainCamera.Instance.Require<Camera>();
        }

        crosshair.Spread = DistanceOf(angles.SpreadAngle);
        crosshair.Recoil = DistanceOf(angles.RecoilAngle);
    }

    /// <summary>How far from the middle of the screen a shot ends that strays by an angle. Whole pixels, in canvas units.</summary>
    float DistanceOf(float degrees)
    {
        Transform eyes = camera!.Transform;
        Vector3 strayed = Vector3.Transform(eyes.Forward, Quaternion.CreateFromAxisAngle(eyes.Right, float.DegreesToRadians(-degrees)));
        float pixels = camera.WorldToScreen(eyes.Position + strayed).Y - (World.Drawing.Height / 2f);
        return MathF.Round(MathF.Abs(pixels)) / crosshair.Rectangle.Canvas!.PixelsPerUnit;
    }
}
