using System.Numerics;

namespace Quorvane.Engine;

/// <summary>Whoever has a voice is asked in each frame how it should sound.</summary>
interface IVoiceOwner
{
    VoiceShape Shape { get; }

    /// <summary>The voice has come to its end, was stopped, or went to something louder.</summary>
    void OnSilent();
}

/// <summary>How loud, how high and from where something sounds.</summary>
readonly record struct VoiceShape(float Volume, float Pitch, Vector3? Position)
{
    /// <summary>What a wall takes away. Null for what is heard through every wall.</summary>
    public WallLoss? Wall { get; init; }

    /// <summary>Decibels that the way has taken at 5 kHz.</summary>
    public float Dull { get; init; }
}
