using Quorvane.Engine;

namespace Quorvane.Zandrove.Look;

/// <summary>The few outlines of which everything is made.</summary>
public static class Shapes
{
    public const float PanelRadius = 8;
    public const float ControlRadius = 6;

    public static RoundedShape Panel { get; } = new(PanelRadius);

    public static RoundedShape Control { get; } = new(ControlRadius);

    /// <summary>Badges, bars and small marks.</summary>
    public static RoundedShape Small { get; } = new(3);

    public static RoundedShape ControlOutline { get; } = new(ControlRadius, outline: 1.5f);

    public static RoundedShape PanelOutline { get; } = new(PanelRadius, outline: 1);

    /// <summary>Under dialogs and menus that lie on other panels.</summary>
    public static RoundedShape PanelShadow { get; } = new(PanelRadius, blur: 14);

    public static RoundedShape Ring { get; } = new(10000, outline: 2);
}
