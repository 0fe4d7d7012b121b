using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Weapons;

/// <summary>Narrows the view of the match's camera while the player whose eyes it has looks through a sight, or works on something.</summary>
public sealed class CameraScopeZoomer : Component
{
    /// <summary>Degrees, as the next one.</summary>
    const float ZoomedFieldOfView = 20;

    /// <summary>The part of the way that a second brings, as a rate.</summary>
    const float ScopeRate = 20;
    const float CollimatorRate = 17;

    Camera camera = null!;
    PlayerController? player;

    public float FieldOfView { get; init; } = 60;

    public override void OnCreated()
    {
        camera = this.GetRequiredComponent<Camera>();
        camera.FieldOfView = FieldOfView;
    }

    public void SetPlayer(PlayerController? followed)
    {
        player = followed;
        camera.FieldOfView = FieldOfView;
    }

    public override void LateUpdate(float seconds)
    {
        if (player == null)
            return;   // others may use the camera now
        var gun = player.Weaponry.CurrentWeapon as GunController;
        switch (gun?.Parameters.SightType, gun?.CurrentAimState)
        {
            case (SightType.SniperScope, AimState.Aiming):
                Approach(ZoomedFieldOfView, ScopeRate * seconds);
                break;
            case (SightType.CollimatorSight, AimState.Aiming or AimState.StartingAiming):
                Approach(ZoomedFieldOfView, CollimatorRate * seconds);
                break;
            case (SightType.CollimatorSight, AimState.FinishingAiming):
                Approach(FieldOfView, ScopeRate * seconds);
                break;
            default:
                camera.FieldOfView = Narrowed(FieldOfView, player.Aim.WorkZoom);
                break;
        }
    }

    /// <param name="zoom">How many times larger everything is seen.</param>
    internal static float Narrowed(float degrees, float zoom) =>
        zoom == 1 ? degrees : 2 * float.RadiansToDegrees(MathF.Atan(MathF.Tan(float.DegreesToRadians(degrees / 2)) / zoom));

    void Approach(float degrees, float way) => camera.FieldOfView = float.Lerp(camera.FieldOfView, degrees, 1 - MathF.Exp(-way));
}
