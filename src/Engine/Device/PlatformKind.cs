namespace Quorvane.Engine;

/// <summary>The kind of machine, as far as the game behaves differently on it.</summary>
public enum PlatformKind
{
    Desktop,
    Android,
    IPhone,
}
