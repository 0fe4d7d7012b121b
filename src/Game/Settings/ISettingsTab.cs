namespace Quorvane.Zandrove.Settings;

/// <summary>A screen whose values count only once the player applies them.</summary>
public interface ISettingsTab : ITab
{
    /// <summary>Hears each time whether there is something to apply.</summary>
    Action<bool>? ChangesChanged { get; set; }

    void Apply();

    /// <summary>Shows what a new player gets. Nothing is stored before it is applied.</summary>
    void ResetToDefaults();
}
