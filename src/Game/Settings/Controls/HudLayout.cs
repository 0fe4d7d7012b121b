using static Quorvane.Zandrove.Settings.SettingsLimits;

namespace Quorvane.Zandrove.Settings.Controls;

/// <summary>Where the touch controls of a match are.</summary>
public sealed class HudLayout
{
    /// <summary>The joystick's zone reaches up to this part of the screen's height, from 0 to 1; the shooting area begins there.</summary>
    public float JoystickZoneHeight { get; set => field = Within(value, 0, 1); }

    public HudElementLayout? JoystickLayout { get; set; }

    public HudElementLayout? AmmoLayout { get; set; }

    public HudElementLayout? WeaponInfoLayout { get; set; }

    public List<HudButtonLayout> ButtonLayouts { get; set; } = [];
}

/// <summary>Place, size and opacity of one element, in canvas units. Its height follows from its own proportions.</summary>
public sealed class HudElementLayout
{
    /// <summary>Beyond the widest screen.</summary>
    const float FarthestPlace = 10000;

    public float X { get; set => field = Within(value, -FarthestPlace, FarthestPlace); }

    public float Y { get; set => field = Within(value, -FarthestPlace, FarthestPlace); }

    public float Width { get; set => field = Within(value, 0, FarthestPlace); }

    /// <summary>From 0 to 1.</summary>
    public float Alpha { get; set => field = Within(value, 0, 1); }
}

/// <summary>The layout of the button whose object has this name.</summary>
public sealed class HudButtonLayout
{
    public string Name { get; set; } = "";

    public HudElementLayout Layout { get; set; } = new();
}
