using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Weapons;

/// <summary>One sound of a weapon: as its carrier hears it, from nowhere, and as all others do, from where the carrier is.</summary>
sealed class WeaponSound(Audio audio, string fpsEvent, string? tpsEvent = null)
{
    readonly SoundInstance fps = audio.Create(fpsEvent);
    readonly SoundInstance tps = audio.Create(tpsEvent ?? fpsEvent);

    /// <param name="place">Null for the carrier's own ears.</param>
    public void Start(Vector3? place) => (place == null ? fps : tps).StartAt(place);

    public void Stop()
    {
        fps.Stop();
        tps.Stop();
    }

    public void Release()
    {
        fps.Release();
        tps.Release();
    }
}
