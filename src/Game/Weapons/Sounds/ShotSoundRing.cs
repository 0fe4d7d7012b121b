using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Weapons;

/// <summary>Shots of one gun that follow each other while the ones before still ring out.</summary>
sealed class ShotSoundRing(Audio audio, string path)
{
    /// <summary>So many shots of one gun are heard at once.</summary>
    const int Tails = 4;

    readonly SoundInstance[] instances = [.. Enumerable.Range(0, Tails).Select(_ => audio.Create(path))];
    int last;

    /// <param name="place">Null for the shooter's own ears.</param>
    /// <param name="distance">Metres to the listener. From afar a shot is mostly echo.</param>
    /// <param name="lowAmmo">The event may sound otherwise while the magazine is nearly empty.</param>
    public void StartNext(Vector3? place, float distance, bool lowAmmo = false)
    {
        last = (last + 1) % instances.Length;
        SoundInstance next = instances[last];
        next.Position = place;
        next.Set("Distance", distance);
        next.Set("LowAmmo", lowAmmo ? 1 : 0);
        next.Start();
    }

    public void Release()
    {
        foreach (SoundInstance instance in instances)
            instance.Release();
    }
}
