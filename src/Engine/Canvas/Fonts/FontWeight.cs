namespace Quorvane.Engine;

/// <summary>The weights of the interface's typeface, Inter.</summary>
public enum FontWeight
{
    Light,
    Regular,
    Medium,
    SemiBold,
    Bold,
}
