namespace Quorvane.Zandrove.Settings.Game;

public sealed record GameSettings
{
    /// <summary>Where the player wants to play. None or an empty text: no choice was made.</summary>
    public string? RegionCode { get; set; }

    public bool ShowFpsCounter { get; set; }

    /// <summary>A weapon that is picked up becomes the weapon in hand.</summary>
    public bool SwitchWeaponOnPickup { get; set; } = true;

    /// <summary>Who has crouched stays down until they press the key again.</summary>
    public bool CrouchStays { get; set; }

    public FieldOfViewType FieldOfViewType { get; set; }
}

public enum FieldOfViewType
{
    Standard = 0,
    Increased = 1,
}
