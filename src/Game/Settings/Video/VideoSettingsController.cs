/*
 * Lets the player edit the video settings. Add builds the rows, Init gives the quality fields
 * their range, and OnShow copies the store's record into the controls and starts listening to
 * them. An edit only marks the tab as changed; SaveRoutine gathers the controls into a new record,
 * which the store writes and then applies. While shown, the tab also follows the store's Applied
 * event, since the full screen can be switched from outside it. OnHide ends all this listening.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Settings.Video;

/// <summary>The tab for how finely the world is drawn.</summary>
public sealed class VideoSettingsController : SettingsTabController<VideoSettingsController>
{
    readonly QualityLvlField material = new();
    readonly QualityLvlField texture = new();
    readonly QualityLvlField model = new();
    readonly QualityLvlField effects = new();
    readonly QualityLvlField resolution = new();
    /// <summary>
    /// The switches are null until Add has built them, so Switches and ShowValues can't be used
    /// earlier.
    /// </summary>
    Toggle fullScreen = null!;
    Toggle verticalSync = null!;
    Toggle anisotropicFiltering = null!;
    Toggle postEffects = null!;
    Toggle ragdolls = null!;

    public static VideoSettingsController Add(SceneObject parent)
    {
        VideoSettingsController tab = parent.AddScreen(new VideoSettingsController());
        SceneObject column = SettingsColumn.Add(tab.Owner);
        SceneObject screen = column.AddElement("Screen", Rectangle.Sized(0, 64));
        screen.Add(new HorizontalLayout { Spacing = 6 });
        tab.fullScreen = AddHalf().AddSwitch("FullScreen", static () => LocalizedTerms.VideoSettings.FullScreen);
        tab.verticalSync = AddHalf().AddSwitch("VerticalSync", static () => LocalizedTerms.VideoSettings.VerticalSync);
        AddRow("Materials", static () => LocalizedTerms.VideoSettings.Materials, tab.material);
        AddRow("Textures", static () => LocalizedTerms.VideoSettings.Textures, tab.texture);
        AddRow("Models", static () => LocalizedTerms.VideoSettings.Models, tab.model);
        AddRow("Effects", static () => LocalizedTerms.VideoSettings.Effects, tab.effects);
        AddRow("Resolution", static () => LocalizedTerms.VideoSettings.Resolution, tab.resolution);
        tab.anisotropicFiltering = column.AddSwitch("Sharpness", static () => LocalizedTerms.VideoSettings.SharpTextures);
        tab.postEffects = column.AddSwitch("Colours", static () => LocalizedTerms.VideoSettings.RichColors);
        tab.ragdolls = column.AddSwitch("Bodies", static () => LocalizedTerms.VideoSettings.Ragdolls);

        // Their values are kept and stored everywhere.
        screen.Active = !World.Current.Device.IsMobile;
        // Only Android shows the choice of resolution. What is hidden lies two levels above the
        // field, so this line depends on how AddSetting and AddRadioGroup nest their objects.
        if (World.Current.Device.Platform != PlatformKind.Android)
            tab.resolution.Owner.Parent!.Parent!.Active = false;
        return tab;

        SceneObject AddHalf()
        {
            SceneObject half = screen.AddElement("Half", Rectangle.Sized(0, 0, grow: 1));
            half.Add(new VerticalLayout());
            return half;
        }

        void AddRow(string name, Func<string> caption, QualityLvlField field) => column.AddSetting(name, caption).AddRadioGroup("Field", Rectangle.Fill(), field);
    }

    public override void Init()
    {
        base.Init();
        // Disabled and VeryHigh aren't offered. A stored VeryHigh is shown as High, because the
        // field replaces it when it isn't among the options.
        foreach (QualityLvlField field in Levels)
            field.SetRange(QualityLevel.VeryLow, QualityLevel.High);
    }

    /// <summary>
    /// Fills the controls and leaves the store alone: the defaults count only once the player
    /// applies them.
    /// </summary>
    public override void ResetToDefaults() => ShowValues(VideoSettingsStore.Instance.CreateDefault());

    protected override void OnShow()
    {
        base.OnShow();
        // Filling comes before listening: handlers already in place would take the stored values
        // for the player's changes, and the tab would ask about them on leaving.
        ShowValues(VideoSettingsStore.Instance.Get());
        VideoSettingsStore.Instance.Applied += ShowFullScreen;
        foreach (QualityLvlField field in Levels)
            field.OnValueChanged = _ => MarkChanged();
        foreach (Toggle field in Switches)
            field.OnValueChanged = _ => MarkChanged();
        // Replaces the handler which the loop above gave this switch, so it has to come after the
        // loop.
        fullScreen.OnValueChanged = isOn =>
        {
            // ShowFullScreen sets the switch to what the store already holds, which must not count
            // as a change. After F11 turned the screen on, both sides are true and nothing is
            // marked.
            if (isOn != VideoSettingsStore.Instance.Current.FullScreen)
                MarkChanged();
        };
    }

    protected override void OnHide()
    {
        // The store lives on when the tab is hidden, and would go on calling it without this.
        VideoSettingsStore.Instance.Applied -= ShowFullScreen;
        foreach (QualityLvlField field in Levels)
            field.OnValueChanged = null;
        foreach (Toggle field in Switches)
            field.OnValueChanged = null;
    }

    /// <summary>
    /// The record is built at the call, before the routine's first step, so controls moved during
    /// the saving don't reach it. A property left out here would be stored with the default of a
    /// new record, which is VeryLow for a level.
    /// </summary>
    protected override IEnumerator<Wait> SaveRoutine() => VideoSettingsStore.Instance.Save(new VideoSettings
    {
        MaterialQuality = material.Value,
        ModelQuality = model.Value,
        TextureQuality = texture.Value,
        EffectsQuality = effects.Value,
        ResolutionQuality = resolution.Value,
        FullScreen = fullScreen.Value,
        VerticalSync = verticalSync.Value,
        AnisotropicFiltering = anisotropicFiltering.Value,
        PostEffects = postEffects.Value,
        Ragdolls = ragdolls.Value,
    });

    /// <summary>Its key works here, too, and is no change that waits to be applied.</summary>
    void ShowFullScreen() => fullScreen.Value = VideoSettingsStore.Instance.Current.FullScreen;

    /// <summary>
    /// A field missing from this list would get neither its range in Init nor its handler in
    /// OnShow.
    /// </summary>
    QualityLvlField[] Levels => [material, texture, model, effects, resolution];

    Toggle[] Switches => [fullScreen, verticalSync, anisotropicFiltering, postEffects, ragdolls];

    void ShowValues(VideoSettings shown)
    {
        material.Value = shown.MaterialQuality;
        texture.Value = shown.TextureQuality;
        model.Value = shown.ModelQuality;
        effects.Value = shown.EffectsQuality;
        resolution.Value = shown.ResolutionQuality;
        fullScreen.Value = shown.FullScreen;
        verticalSync.Value = shown.VerticalSync;
        anisotropicFiltering.Value = shown.AnisotropicFiltering;
        postEffects.Value = shown.PostEffects;
        ragdolls.Value = shown.Ragdolls;
    }
}
