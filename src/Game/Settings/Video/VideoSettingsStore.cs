/*
 * Keeps the video settings and carries them over to the engine's drawing and device. ApplyAll is
 * the common path: it runs after loading and after each save, and passes the values on to the
 * setters, which update both the engine and the current record. A match calls
 * ApplyScaledResolution and the menus RestoreNativeResolution; the flag these two switch decides
 * whether the chosen resolution and vertical sync take effect or are only remembered.
 */
using Quorvane.Engine;

namespace Quorvane.Zandrove.Settings.Video;

/// <summary>
/// Turns the video settings into what the engine draws with. Its record stays one object: applying another copies the
/// values into it one by one, and tells only those whose value has changed.
/// </summary>
public sealed class VideoSettingsStore : SettingsStore<VideoSettingsStore, VideoSettings>
{
    const int SmallMemoryMegabytes = 1100;

    static readonly Logger Log = Logger.Create(typeof(VideoSettingsStore));

    /// <summary>
    /// Read by SetVerticalSync and SetResolutionQuality. A new store starts as if in the menus.
    /// </summary>
    bool isInMatch;

    public event Action? ModelQualityChanged;

    public event Action? MaterialQualityChanged;

    public event Action? EffectsQualityChanged;

    public event Action? AnisotropicFilteringChanged;

    /// <summary>Raised after all values were applied, whether any has changed or not.</summary>
    public event Action? Applied;

    public QualityLevel MaterialQuality => Current.MaterialQuality;

    public QualityLevel EffectsQuality => Current.EffectsQuality;

    public bool AnisotropicFiltering => Current.AnisotropicFiltering;

    public bool Ragdolls => Current.Ragdolls;

    protected override string Name => "settings.video";

    static WorldDrawing Drawing => World.Current.Drawing;

    public VideoSettings Get() => Current;

    /// <summary>What suits the device.</summary>
    public override VideoSettings CreateDefault()
    {
        Device device = World.Current.Device;
        // An Android device with 1024 MB is small: it gets Low, with VeryLow for effects and
        // Medium for resolution, and no post effects. One with exactly 1100 MB isn't small, and
        // gets High with Medium effects.
        bool isSmall = device.MemoryMegabytes < SmallMemoryMegabytes;
        QualityLevel usual = isSmall ? QualityLevel.Low : QualityLevel.High;
        return new VideoSettings
        {
            MaterialQuality = usual,
            ModelQuality = usual,
            TextureQuality = usual,
            EffectsQuality = isSmall ? QualityLevel.VeryLow : QualityLevel.Medium,
            ResolutionQuality = isSmall && device.Platform == PlatformKind.Android ? QualityLevel.Medium : QualityLevel.High,
            PostEffects = !isSmall,
            Ragdolls = true,
        };
    }

    /// <summary>
    /// Unlike the base, this neither replaces the current record nor raises Changed: listeners use
    /// Applied and the events of single values. The record may be the current one itself, as when
    /// the full-screen key saves.
    /// </summary>
    public override IEnumerator<Wait> Save(VideoSettings record)
    {
        yield return Wait.For(Write(record));
        ApplyAll(record);
    }

    /// <summary>A match on a phone is drawn as finely as the player chose.</summary>
    public void ApplyScaledResolution()
    {
        SetResolutionScale(ResolutionScale(Current.ResolutionQuality));
        // Has to be set before the next line, which reads it to decide whether the player's choice
        // counts.
        isInMatch = true;
        SetVerticalSync(Current.VerticalSync);
    }

    /// <summary>The menus are always drawn as finely as the screen is.</summary>
    public void RestoreNativeResolution()
    {
        SetResolutionScale(1);
        isInMatch = false;
        SetVerticalSync(Current.VerticalSync);
    }

    /// <summary>
    /// VeryHigh and High draw at full scale, VeryLow and Disabled both at 0.4.
    /// </summary>
    internal static float ResolutionScale(QualityLevel level) => level switch
    {
        > QualityLevel.Medium => 1,
        QualityLevel.Medium => 0.8f,
        QualityLevel.Low => 0.6f,
        _ => 0.4f,
    };

    /// <summary>
    /// A setter's event comes while the values after it are still the old ones: who hears
    /// ModelQualityChanged may still read the former EffectsQuality. Who needs them all together
    /// waits for Applied, which comes last.
    /// </summary>
    internal void ApplyAll(VideoSettings record)
    {
        SetModelQuality(record.ModelQuality);
        SetMaterialQuality(record.MaterialQuality);
        SetTextureQuality(record.TextureQuality);
        SetEffectsQuality(record.EffectsQuality);
        SetAnisotropicFiltering(record.AnisotropicFiltering);
        SetResolutionQuality(record.ResolutionQuality);
        SetFullScreen(record.FullScreen);
        SetVerticalSync(record.VerticalSync);
        Current.PostEffects = record.PostEffects;
        Current.Ragdolls = record.Ragdolls;
        Applied?.Invoke();
    }

    /// <summary>
    /// The record gets isOn itself, not what the device's property would read back.
    /// </summary>
    internal void SetFullScreen(bool isOn) => Current.FullScreen = World.Current.Device.IsFullScreen = isOn;

    /// <summary>Nobody aims in the menu, which would only heat the machine with a thousand pictures a second.</summary>
    internal void SetVerticalSync(bool isOn)
    {
        Current.VerticalSync = isOn;
        // With isOn false, the menus still wait (false or true), but a match doesn't (false or
        // false). The record keeps the player's choice in both cases.
        World.Current.Device.WaitsForScreen = isOn || !isInMatch;
    }

    internal void SetModelQuality(QualityLevel level)
    {
        // Comes before the comparison because after loading the record already equals the level,
        // while the engine hasn't been told yet. The copy made by "with" keeps what the other
        // setters wrote.
        Drawing.Quality = Drawing.Quality with { DetailLevel = StepsBelowHigh(level) };
        if (level == Current.ModelQuality)
            return;
        Current.ModelQuality = level;
        Log.Debug($"Model quality is {level}.");
        ModelQualityChanged?.Invoke();
    }

    internal void SetMaterialQuality(QualityLevel level)
    {
        // The engine has no value of its own for this, so listeners do the work. Loading raises no
        // event; they read the first value from the store.
        if (level == Current.MaterialQuality)
            return;
        Current.MaterialQuality = level;
        Log.Debug($"Material quality is {level}.");
        MaterialQualityChanged?.Invoke();
    }

    internal void SetTextureQuality(QualityLevel level)
    {
        Drawing.Quality = Drawing.Quality with { TextureReduction = StepsBelowHigh(level) };
        Current.TextureQuality = level;
    }

    internal void SetEffectsQuality(QualityLevel level)
    {
        Drawing.Quality = Drawing.Quality with
        {
            Effects = level switch
            {
                > QualityLevel.Medium => EffectQuality.Full,
                QualityLevel.Medium => EffectQuality.Medium,
                _ => EffectQuality.Low,
            },
        };
        // Low, VeryLow and Disabled are the same to the engine, but a step between them still
        // raises the event.
        if (level == Current.EffectsQuality)
            return;
        Current.EffectsQuality = level;
        Log.Debug($"Effects quality is {level}.");
        EffectsQualityChanged?.Invoke();
    }

    internal void SetAnisotropicFiltering(bool isOn)
    {
        if (isOn == Current.AnisotropicFiltering)
            return;
        Current.AnisotropicFiltering = isOn;
        Log.Debug($"Anisotropic filtering is {(isOn ? "on" : "off")}.");
        AnisotropicFilteringChanged?.Invoke();
    }

    internal void SetResolutionQuality(QualityLevel level)
    {
        // Stored first, because ApplyScaledResolution reads it from the record. Outside a match
        // the scale stays at 1 until the next match begins.
        Current.ResolutionQuality = level;
        if (isInMatch)
            ApplyScaledResolution();
    }

    protected override void OnLoaded()
    {
        // A stored text may hold any number.
        Current.ModelQuality = Clamp(Current.ModelQuality);
        // Clamping has to come before ApplyAll, as StepsBelowHigh throws outside the named levels.
        // A stored 7 becomes VeryHigh (4), a -5 becomes Disabled (-1).
        Current.MaterialQuality = Clamp(Current.MaterialQuality);
        Current.TextureQuality = Clamp(Current.TextureQuality);
        Current.EffectsQuality = Clamp(Current.EffectsQuality);
        Current.ResolutionQuality = Clamp(Current.ResolutionQuality);
        // The record is applied to itself: the engine gets all its values, but no value differs,
        // so no change event is raised.
        ApplyAll(Current);
    }

    static QualityLevel Clamp(QualityLevel level) =>
        (QualityLevel)Math.Clamp((int)level, (int)QualityLevel.Disabled, (int)QualityLevel.VeryHigh);

    /// <summary>0 for the full quality, up to 3 for the least.</summary>
    static int StepsBelowHigh(QualityLevel level)
    {
        if (level is < QualityLevel.Disabled or > QualityLevel.VeryHigh)
            throw new ArgumentOutOfRangeException(nameof(level), level, "There is no such quality level.");
        // High gives 0, Medium 1, Low 2 and VeryLow 3. The clamp catches the ends: VeryHigh would
        // give -1 and becomes 0, Disabled would give 4 and becomes 3.
        return Math.Clamp(QualityLevel.High - level, 0, 3);
    }

    /// <summary>
    /// Does nothing on a computer, so there a match keeps the drawing's scale whatever level is
    /// stored.
    /// </summary>
    static void SetResolutionScale(float scale)
    {
        if (World.Current.Device.IsMobile)
            Drawing.Quality = Drawing.Quality with { ResolutionScale = scale };
    }
}
