/*
 * Registers the gallery pages of the settings screen, all in the group "Settings". Each page gets
 * an invented profile and a filled catalogue, opens the settings in the main menu, and then runs
 * its own action, which picks a tab or stages a state. The actions reach the controllers through
 * their static instances, so they run only after the menu has finished opening the settings.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Settings;
using Quorvane.Zandrove.Settings.Audio;
using Quorvane.Zandrove.Settings.Controls;
using Quorvane.Zandrove.Settings.Video;

namespace Quorvane.Zandrove.App.MenuGallery;

/// <summary>Each tab of the settings, and the arrangement of buttons for fingers.</summary>
static class SettingsPages
{
    public static void Register()
    {
        Add("Settings", static () => { });
        Add("Picture settings", static () => SettingsController.Instance!.Open(VideoSettingsController.Instance!));
        Add("Control settings", static () => SettingsController.Instance!.Open(ControlsSettingsController.Instance!));
        Add("Keys", static () => SettingsController.Instance!.Open(KeySettingsController.Instance!));
        Add("Sound settings", static () => SettingsController.Instance!.Open(AudioSettingsController.Instance!));
        // The order matters: defaults first, so that earlier settings don't show through, then the
        // tab, then the slider at 0.4 as the pending change, and only then the request to leave.
        // The callback ignores the answer.
        Add("Unapplied changes", static () =>
        {
            AudioSettingsController.Instance!.ResetToDefaults();
            SettingsController.Instance!.Open(AudioSettingsController.Instance);
            World.Current.FindComponent<PercentSlider>()!.Value = 0.4f;
            SettingsController.Instance.RequestLeave(static _ => { });
        });
        Add("Buttons for fingers", static () =>
        {
            ControlsCustomizationController editor = ControlsCustomizationController.Instance!;
            editor.Open();
            editor.Select(World.Current.FindComponents<ControlsCustomization>().First(static element => element.Owner.Name == "Shoot"));
        });
    }

    static void Add(string name, Action show) => MenuPage.Add(name, static () => InventedProfile.Make(), static _ => InventedCatalogue.Fill(), menu => Open(menu, show).Forget(), "Settings");

    /// <summary>
    /// Awaits the menu before the action, since a tab is opened inside the settings screen.
    /// </summary>
    static async Task Open(MainController menu, Action show)
    {
        await menu.Open(SettingsController.Instance!);
        show();
    }
}
