using Quorvane.Zandrove.Settings.Video;

namespace Quorvane.Zandrove.Effects;

/// <summary>
/// One kind of effect for the whole match, as often at once as the quality of effects allows. Where nobody looks, an emitter is
/// never initialized and shows nothing.
/// </summary>
public abstract class AbstractEffectsEmitter<T> : LazySingleton<T>
    where T : AbstractEffectsEmitter<T>, new()
{
    VideoSettingsStore? settings;
    EffectDetails? details;

    /// <summary>How many there may be at once. 0 before it is initialized, and with effects switched off.</summary>
    protected int Capacity { get; private set; }

    public override void OnDestroyed()
    {
        base.OnDestroyed();
        if (settings != null)
            settings.EffectsQualityChanged -= ReapplyQuality;
    }

    protected void Initialize(EffectDetails details)
    {
        this.details = details;
        if (settings == null)
        {
            settings = VideoSettingsStore.Instance;
            settings.EffectsQualityChanged += ReapplyQuality;
        }

        ReapplyQuality();
    }

    protected abstract void ApplyCount(int count);

    protected abstract void ReleaseAll();

    void ReapplyQuality()
    {
        ReleaseAll();
        Capacity = details!.CountFor(settings!.EffectsQuality);
        ApplyCount(Capacity);
    }
}
