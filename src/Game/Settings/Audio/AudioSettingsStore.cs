/*
 * Keeps the audio settings under the name "settings.audio" and, when applied, copies their Volume
 * to the current world's master volume.
 */
using Quorvane.Engine;

namespace Quorvane.Zandrove.Settings.Audio;

public sealed class AudioSettingsStore : SettingsStore<AudioSettingsStore, AudioSettings>
{
    protected override string Name => "settings.audio";

    protected override void Apply() => ApplyVolume(Current);

    static void ApplyVolume(AudioSettings settings) => World.Current.Audio.MasterVolume = settings.Volume;
}
