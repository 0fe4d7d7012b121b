using Quorvane.Engine;

namespace Quorvane.Zandrove.Look;

/// <summary>Soft darkness over what lies behind the interface. It takes any colour.</summary>
public static class Shades
{
    /// <summary>Becomes denser to its right.</summary>
    public static SoftSprite Fade { get; } = new(Assets.Load<Picture>("pictures/interface/fade.png"), 16, 1);

    /// <summary>The edge of a view; its middle is clear.</summary>
    public static SoftSprite Vignette { get; } = new(Assets.Load<Picture>("pictures/interface/vignette.png"), 40, 22);
}
