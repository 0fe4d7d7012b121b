using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Effects;

/// <summary>One event that may be heard some times at once. The next one after that cuts off the oldest.</summary>
sealed class ImpactSounds(Audio audio, string path, int count)
{
    const string Surface = "Surface";

    readonly SoundInstance[] instances = [.. Enumerable.Range(0, count).Select(_ => audio.Create(path))];
    int next;

    /// <param name="surface">What was hit, if the event tells surfaces apart.</param>
    public void Play(Vector3 place, SurfaceType surface = SurfaceType.Unknown)
    {
        SoundInstance instance = instances[next];
        next = (next + 1) % instances.Length;
        instance.Set(Surface, (int)surface);
        instance.StartAt(place);
    }

    public void Release()
    {
        foreach (SoundInstance instance in instances)
            instance.Release();
    }
}
