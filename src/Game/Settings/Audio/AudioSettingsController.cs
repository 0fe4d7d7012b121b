/*
 * Builds the audio tab's controls and moves values between them and AudioSettingsStore. Showing
 * the tab copies the stored settings into the controls and then attaches handlers that mark a
 * change; hiding it detaches them. The controls alone hold the player's edits until SaveRoutine
 * hands them to the store.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Settings.Audio;

/// <summary>The tab for volume and voices.</summary>
public sealed class AudioSettingsController : SettingsTabController<AudioSettingsController>
{
    const float RowHeight = 76;

    readonly PercentSlider volume = new();
    readonly PercentSlider musicVolume = new();
    readonly PercentSlider voiceVolume = new();
    /// <summary>
    /// Null until Add has built the switch, so make the tab through Add.
    /// </summary>
    Toggle voiceChat = null!;

    public static AudioSettingsController Add(SceneObject parent)
    {
        AudioSettingsController tab = parent.AddScreen(new AudioSettingsController());
        SceneObject column = SettingsColumn.Add(tab.Owner);
        column.AddSetting("Volume", static () => LocalizedTerms.AudioSettings.Volume, height: RowHeight).AddNumberSlider("Field", Rectangle.Fill(), tab.volume, 0, 1);
        column.AddSetting("MusicVolume", static () => LocalizedTerms.AudioSettings.MusicVolume, height: RowHeight).AddNumberSlider("Field", Rectangle.Fill(), tab.musicVolume, 0, 1);
        tab.voiceChat = column.AddSwitch("VoiceChat", static () => LocalizedTerms.AudioSettings.VoiceChat, RowHeight);
        column.AddSetting("VoiceVolume", static () => LocalizedTerms.AudioSettings.VoiceVolume, height: RowHeight).AddNumberSlider("Field", Rectangle.Fill(), tab.voiceVolume, 0, 1);
        return tab;
    }

    /// <summary>
    /// Fills just the controls; the store gets the defaults when SaveRoutine runs.
    /// </summary>
    public override void ResetToDefaults() => ShowValues(AudioSettingsStore.Instance.CreateDefault());

    protected override void OnShow()
    {
        base.OnShow();
        ShowValues(AudioSettingsStore.Instance.Current);
        // Attached after the values are filled in, so that loading them doesn't count as a change
        // by the player.
        volume.OnValueChanged = musicVolume.OnValueChanged = voiceVolume.OnValueChanged = _ => MarkChanged();
        voiceChat.OnValueChanged = _ => MarkChanged();
    }

    protected override void OnHide()
    {
        volume.OnValueChanged = musicVolume.OnValueChanged = voiceVolume.OnValueChanged = null;
        voiceChat.OnValueChanged = null;
    }

    /// <summary>
    /// Starts from a copy of the current record, so a setting that gets no control here would keep
    /// its stored value.
    /// </summary>
    protected override IEnumerator<Wait> SaveRoutine() => AudioSettingsStore.Instance.Save(AudioSettingsStore.Instance.Current with
    {
        Volume = volume.Value,
        MusicVolume = musicVolume.Value,
        VoiceChatEnabled = voiceChat.Value,
        VoiceVolume = voiceVolume.Value,
    });

    void ShowValues(AudioSettings shown)
    {
        volume.Value = shown.Volume;
        musicVolume.Value = shown.MusicVolume;
        voiceChat.Value = shown.VoiceChatEnabled;
        voiceVolume.Value = shown.VoiceVolume;
    }
}
