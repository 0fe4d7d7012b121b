using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>
/// What a player's body lets others hear: steps on the ground under him, jumps and landings. The player of this client
/// hears his own without a place.
/// </summary>
public sealed class PlayerSoundController : Controller, FootstepListener, MovementEventListener
{
    FootstepSoundPlayer fpsCt = null!;
    FootstepSoundPlayer fpsTr = null!;
    FootstepSoundPlayer tps = null!;
    double lastProbe;
    int surface;

    public required PlayerSoundParameters Parameters { get; init; }

    Vector3? Place => IsFps ? null : Transform.Position;

    FootstepSoundPlayer Footsteps => !IsFps ? tps : Team == Team.Ct ? fpsCt : fpsTr;

    bool IsEnemy => PlayerManager.Instance.LocalPlayer is not { } local || local.Team != Team;

    public override void SetUpController()
    {
        base.SetUpController();
        fpsCt = new FootstepSoundPlayer(World.Audio, Parameters.FpsCtFootsteps);
        fpsTr = new FootstepSoundPlayer(World.Audio, Parameters.FpsTrFootsteps);
        tps = new FootstepSoundPlayer(World.Audio, Parameters.TpsFootsteps);
    }

    public override void FrameTick()
    {
        float interval = IsFps ? Parameters.FpsSurfaceInterval : Parameters.TpsSurfaceInterval;
        if (World.Clock.Time - lastProbe < interval)
            return;
        lastProbe = World.Clock.Time;

        // Over a gap the last ground counts.
        if (World.Physics.CastRay(Transform.Position + Vector3.UnitY, -Vector3.UnitY, Parameters.SurfaceRayMetres, out RayHit hit, (int)Layers.BulletMask))
            surface = SurfaceSoundValues.ValueOf(hit.Surface);
    }

    public void OnFootstepA() => Footsteps.Step(surface, Place, IsEnemy);

    public void OnFootstepB() => Footsteps.Step(surface, Place, IsEnemy);

    public void BindMovement(MovementController movement)
    {
    }

    public void OnJumped() => Footsteps.Jump(Place);

    public void OnLanded(float airTime) => Footsteps.Land(surface, Place);

    public void OnCrouched()
    {
    }

    public void OnStoodUp()
    {
    }

    public override void OnDestroyed()
    {
        // A player who was never set up has none.
        fpsCt?.Release();
        fpsTr?.Release();
        tps?.Release();
    }
}
