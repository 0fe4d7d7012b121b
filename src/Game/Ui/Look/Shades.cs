using Quorvane.Engine;

namespace Quorvane.Zandrove.Look;

/// <summary>Soft darkness over what lies behind the interface. It takes any colour.</summary>
public static class Shades
{
    /// <summary>Becomes denser to its right.</summary>
    public static SoftSprite Fade { get; } = new(Assets.Load<Picture>("pictures/interface/fade.png"), 16, 1);

    /// <summary>The edge of a view; its middle is clear.</summary>
    public static SoftSprite Vignette { get; } = new(Assets.Load<Picture>("pictures/interface/vignette.png"), 40, 22);

    /// <summary>The lower side of a view, densest in its middle, and upside down.</summary>
    public static SoftSprite Below { get; } = new(Assets.Load<Picture>("pictures/interface/hurt_below.png"), 16, 4);

    /// <summary>The right side, densest in its middle.</summary>
    public static SoftSprite AtRight { get; } = new(Assets.Load<Picture>("pictures/interface/hurt_right.png"), 4, 9);
}
