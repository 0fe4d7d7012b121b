using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Effects;

/// <summary>One event that may be heard some times at once. The next one after that cuts off the oldest.</summary>
sealed class ImpactSounds(Audio audio, string path, int count)
{
    const string Surface = "Surface";

    readonly SoundRing sounds = new(audio, path, count);

    /// <param name="surface">What was hit, if the event tells surfaces apart.</param>
    public void Play(Vector3 place, SurfaceType surface = SurfaceType.Unknown)
    {
        SoundInstance instance = sounds.Next();
        instance.Set(Surface, (int)surface);
        instance.StartAt(place);
    }

    public void Release() => sounds.Release();
}
