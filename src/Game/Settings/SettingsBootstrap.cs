using Quorvane.Engine;
using Quorvane.Zandrove.Settings.Audio;
using Quorvane.Zandrove.Settings.Controls;
using Quorvane.Zandrove.Settings.Game;
using Quorvane.Zandrove.Settings.Video;

namespace Quorvane.Zandrove.Settings;

/// <summary>Makes the four settings stores.</summary>
public static class SettingsBootstrap
{
    static readonly Slot<bool> Initialized = new();

    /// <summary>Called at every start of the main menu: the stores load their records anew.</summary>
    public static void Init(SettingsStorage storage)
    {
        VideoSettingsStore.Init(storage);
        ControlsSettingsStore.Init(storage);
        AudioSettingsStore.Init(storage);
        GameSettingsStore.Init(storage);
        Initialized.Value = true;
    }

    /// <summary>For a match that starts without the main menu.</summary>
    public static void EnsureInitialized()
    {
        if (!Initialized.Value)
            Init(new PrefsJsonStore());
    }
}
