namespace Quorvane.Zandrove.Settings;

/// <summary>A stored text may hold any number, even an infinite one. Settings take what lies nearest to it.</summary>
static class SettingsLimits
{
    public static float Within(float value, float least, float greatest) => float.IsNaN(value) ? least : Math.Clamp(value, least, greatest);
}
