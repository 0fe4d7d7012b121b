using Quorvane.Engine;
using static Quorvane.Zandrove.Settings.SettingsLimits;

namespace Quorvane.Zandrove.Settings.Controls;

public sealed record ControlsSettings
{
    public const float LeastSensitivity = 0;
    public const float GreatestSensitivity = 3;

    public const float LeastAcceleration = 0;
    public const float GreatestAcceleration = 3;

    /// <summary>Widths in canvas units, as all that follow.</summary>
    public const float LeastButtonWidth = 50;
    public const float GreatestButtonWidth = 200;

    public const float LeastWeaponInfoWidth = 160;
    public const float GreatestWeaponInfoWidth = 350;

    public const float LeastJoystickWidth = 100;
    public const float GreatestJoystickWidth = 250;

    /// <summary>White: the dark rim makes it stand out everywhere.</summary>
    public const string DefaultSightColor = "#FFFFFF";

    public float Sensitivity { get; set => field = Within(value, LeastSensitivity, GreatestSensitivity); } = 1;

    /// <summary>Sensitivity while aiming through a scope.</summary>
    public float ScopeSensitivity { get; set => field = Within(value, LeastSensitivity, GreatestSensitivity); } = 1;

    public float Acceleration { get; set => field = Within(value, LeastAcceleration, GreatestAcceleration); } = 1;

    /// <summary>A double tap jumps, and there is no jump button.</summary>
    public bool DoubleTapJump { get; set; } = true;

    public JoystickType JoystickType { get; set; } = JoystickType.FreeTouch;

    public bool ShootButtonEnabled { get; set; } = true;

    /// <summary>Colour of the crosshair, as "#RRGGBB".</summary>
    public string SightColor { get; set; } = DefaultSightColor;

    public SightStyle SightStyle { get; set; }

    /// <summary>See <see cref="PlayerKeys"/>.</summary>
    public Dictionary<Key, Key> Keys { get; set; } = [];

    /// <summary>How the player has arranged the touch controls, or null for the usual arrangement.</summary>
    public HudLayout? HudLayout { get; set; }

    /// <summary>True when there is no <see cref="HudLayout"/>; kept because the stored text says so.</summary>
    public bool UsesDefaultLayout { get; set; } = true;
}

public enum JoystickType
{
    Fixed = 0,
    Floating = 1,
    FreeTouch = 2,
}

/// <summary>How the crosshair looks.</summary>
public enum SightStyle
{
    DefaultDynamic = 0,
    ClassicStatic = 1,
    ClassicDynamic = 2,
    Point = 3,
}
