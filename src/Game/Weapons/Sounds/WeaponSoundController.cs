using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Weapons;

/// <summary>The sounds of taking a weapon in hand and of handling it.</summary>
public class WeaponSoundController : Controller
{
    /// <summary>Metres beyond which nobody hears how a weapon is handled.</summary>
    const float HandlingRange = 20;

    readonly Dictionary<ReloadAnimationEvent, WeaponSound> handling = [];
    WeaponSound? deploy;

    /// <summary>
    /// Where others hear the weapon; null for its carrier. It is where the carrier stands: the hands of somebody whom nobody sees are put away.
    /// </summary>
    protected Vector3? Place => IsFirstPerson ? null : (OwnerTransform ?? Transform).Position;

    bool IsTooFar => Place is { } place && MainCamera.Exists
        && Vector3.Distance(place, MainCamera.Instance.CachedTransform.Position) > HandlingRange;

    public override void Setup(WeaponAssets assets)
    {
        ArgumentNullException.ThrowIfNull(assets);
        base.Setup(assets);
        WeaponSoundParameters parameters = assets.SoundParameters;
        foreach (var (happened, path) in parameters.EventSounds)
            handling.Add(happened, new WeaponSound(World.Audio, path));
        if (!string.IsNullOrEmpty(parameters.FpsDeploySoundEvent))
            deploy = new WeaponSound(World.Audio, parameters.FpsDeploySoundEvent, parameters.TpsDeploySoundEvent);
    }

    /// <summary>A moment of a clip. One without a sound is silent.</summary>
    public void PlayEvent(ReloadAnimationEvent happened)
    {
        if (handling.TryGetValue(happened, out WeaponSound? sound) && !IsTooFar)
            sound.Start(Place);
    }

    public override void OnActivate()
    {
        base.OnActivate();
        if (!IsTooFar)
            deploy?.Start(Place);
    }

    public override void OnHolster()
    {
        base.OnHolster();
        deploy?.Stop();
    }

    /// <summary>Whoever comes to life may get several weapons at once, each in place of the one before.</summary>
    public override void OnReturnToPool()
    {
        deploy?.Stop();
        base.OnReturnToPool();
    }

    public override void OnDestroyed()
    {
        foreach (WeaponSound sound in handling.Values)
            sound.Release();
        deploy?.Release();
    }
}
