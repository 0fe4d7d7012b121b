/*
 * Turns footstep, movement and hit callbacks into sounds, from one set of instances for the body
 * seen from inside and another for bodies seen from outside. SetUpController creates the instances
 * and must run before any callback that plays one. FrameTick keeps the kind of ground up to date,
 * and steps, jumps and landings read the last value found. OnDestroyed releases the sound
 * instances.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Player;

/// <summary>
/// What a player's body lets others hear: steps on the ground below, jumps, landings, hits and death. The player of this
/// client hears the own ones without a place.
/// </summary>
public sealed class PlayerSoundController : Controller, FootstepListener, MovementEventListener, PlayerHitReceiver
{
    /// <summary>Metres from the match's camera, like the next one.</summary>
    const float KnifeHearingDistance = 10.5f;

    const float BulletHearingDistance = 15;

    FootstepSoundPlayer fpsCt = null!;
    FootstepSoundPlayer fpsTr = null!;
    FootstepSoundPlayer tps = null!;
    HitSoundPlayer fpsHits = null!;
    HitSoundPlayer tpsHits = null!;
    SoundInstance knifeHit = null!;
    SoundInstance death = null!;
    AmbientSoundTrigger ambientTrigger = null!;
    double lastProbe;
    /// <summary>
    /// Starts as 0, which is SurfaceSoundValues.Stone, and stays so until a ray first hits ground.
    /// </summary>
    int surface;

    public required PlayerSoundParameters Parameters { get; init; }

    Vector3? Place => IsFps ? null : Transform.Position;

    /// <summary>
    /// Chosen anew at each use, so a change of view or side takes effect with the next sound. From
    /// inside, every side but Ct gets the Tr set.
    /// </summary>
    FootstepSoundPlayer Footsteps => !IsFps ? tps : Team == Team.Ct ? fpsCt : fpsTr;

    public override void SetUpController()
    {
        base.SetUpController();
        fpsCt = new FootstepSoundPlayer(World.Audio, Parameters.FpsCtFootsteps);
        fpsTr = new FootstepSoundPlayer(World.Audio, Parameters.FpsTrFootsteps);
        tps = new FootstepSoundPlayer(World.Audio, Parameters.TpsFootsteps);
        fpsHits = new HitSoundPlayer(World.Audio, Parameters.FpsBulletHits);
        tpsHits = new HitSoundPlayer(World.Audio, Parameters.TpsBulletHits);
        knifeHit = World.Audio.Create(Parameters.TpsKnifeHit);
        death = World.Audio.Create(Parameters.TpsDeath);
        ambientTrigger = AmbientSoundTrigger.Create(Owner.Require<CharacterMover>());
        ambientTrigger.Owner.Active = false;
    }

    public override void SetViewMode(ViewMode mode)
    {
        base.SetViewMode(mode);
        ambientTrigger.Owner.Active = mode == ViewMode.FPS;
    }

    /// <summary>
    /// With the default length of 2, the ray starts one metre above the body's position and ends
    /// one metre below it.
    /// </summary>
    public override void FrameTick()
    {
        float interval = IsFps ? Parameters.FpsSurfaceInterval : Parameters.TpsSurfaceInterval;
        if (World.Clock.Time - lastProbe < interval)
            return;
        // Noted before the ray is cast, so a miss also waits a full interval before the next try.
        lastProbe = World.Clock.Time;

        // Over a gap the last ground counts.
        if (World.Physics.CastRay(Transform.Position + Vector3.UnitY, -Vector3.UnitY, Parameters.SurfaceRayMetres, out RayHit hit, (int)Layers.BulletMask))
            surface = SurfaceSoundValues.ValueOf(hit.Surface);
    }

    public void OnFootstepA() => Footsteps.Step(surface, Place, isEnemy: !Team.IsOwn());

    public void OnFootstepB() => Footsteps.Step(surface, Place, isEnemy: !Team.IsOwn());

    public void BindMovement(MovementController movement)
    {
    }

    public void OnJumped() => Footsteps.Jump(surface, Place);

    /// <summary>
    /// The time in the air is not used: a short hop and a long fall sound alike.
    /// </summary>
    public void OnLanded(float airTime) => Footsteps.Land(surface, Place);

    public void OnCrouched()
    {
    }

    public void OnStoodUp()
    {
    }

    /// <summary>The victim hears where it was hit; everybody near hears it from there.</summary>
    public void OnHitReceived(HitEventArgs hit)
    {
        Vector3? place = IsFps ? null : PlaceOf(hit.HitData.FirstHit);
        bool isKnife = hit.WeaponParameters.Id.IsKnife();
        if (IsFps || IsHeard(isKnife ? KnifeHearingDistance : BulletHearingDistance))
        {
            HitSoundPlayer bullets = IsFps ? fpsHits : tpsHits;
            // There is no knife sound from inside, so a stabbed player hears the bullet sounds,
            // while others hear the knife even for a hit on the head.
            if (isKnife && !IsFps)
                knifeHit.StartAt(place);
            else if (hit.Headshot)
                bullets.HitHead(hit.Victim.HasHelmet(), place);
            else
                bullets.HitBody(place);
        }

        // Outside the distance check, so a death is started even where the hit was too far to
        // hear. The victim must already count as dead when this runs.
        if (!IsFps && hit.Victim.IsDead())
            death.StartAt(place);
    }

    public override void OnDestroyed()
    {
        // A player who was never set up has none.
        fpsCt?.Release();
        fpsTr?.Release();
        tps?.Release();
        fpsHits?.Release();
        tpsHits?.Release();
        knifeHit?.Release();
        death?.Release();
    }

    /// <summary>An explosion hits no point.</summary>
    Vector3 PlaceOf(HitboxHit hit) => hit.Point == default ? Transform.Position : hit.Point;

    /// <summary>
    /// Measured to the body's position, not to the point hit, and the limit itself still counts: a
    /// knife is heard at 10.5 metres but not at 10.6. Without a camera everything is heard.
    /// </summary>
    bool IsHeard(float metres) =>
        !MainCamera.Exists || Vector3.Distance(Transform.Position, MainCamera.Instance.CachedTransform.Position) <= metres;
}
