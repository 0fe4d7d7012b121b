namespace Quorvane.Engine;

/// <summary>Sounds that get louder and quieter together.</summary>
public enum SoundGroup
{
    Effects,
    Ambience,
    Interface,
    Music,
    Voice,
}
