namespace Quorvane.Zandrove.Settings.Video;

public sealed class VideoSettings
{
    /// <summary>Which variant of the weapons' and players' materials is loaded.</summary>
    public QualityLevel MaterialQuality { get; set; }

    /// <summary>The most detailed form that models may show.</summary>
    public QualityLevel ModelQuality { get; set; }

    /// <summary>How large textures may be.</summary>
    public QualityLevel TextureQuality { get; set; }

    public QualityLevel EffectsQuality { get; set; }

    /// <summary>How finely a match is drawn on a phone.</summary>
    public QualityLevel ResolutionQuality { get; set; }

    /// <summary>Keeps weapon textures sharp at a slant.</summary>
    public bool AnisotropicFiltering { get; set; }

    /// <summary>Colour grading on the player's camera.</summary>
    public bool PostEffects { get; set; }

    /// <summary>The game covers the whole screen of a computer.</summary>
    public bool FullScreen { get; set; }

    /// <summary>In matches, each picture waits for the screen.</summary>
    public bool VerticalSync { get; set; } = true;

    /// <summary>The dead fall as their bodies would.</summary>
    public bool Ragdolls { get; set; }
}
