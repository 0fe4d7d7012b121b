using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Weapons;

/// <summary>
/// One sound of a weapon: as its carrier hears it, from nowhere, and as all others do, from where the carrier is. Each is made when it is first
/// heard.
/// </summary>
sealed class WeaponSound
{
    readonly Audio audio;
    readonly string fpsEvent;
    readonly string tpsEvent;
    SoundInstance? fps;
    SoundInstance? tps;

    public WeaponSound(Audio audio, string fpsEvent, string? tpsEvent = null)
    {
        this.audio = audio;
        this.fpsEvent = fpsEvent;
        this.tpsEvent = tpsEvent ?? fpsEvent;
        audio.Prepare(this.fpsEvent);
        audio.Prepare(this.tpsEvent);
    }

    /// <param name="place">Null for the carrier's own ears.</param>
    public void Start(Vector3? place)
    {
        SoundInstance sound = place == null ? fps ??= audio.Create(fpsEvent) : tps ??= audio.Create(tpsEvent);
        sound.StartAt(place);
    }

    public void Stop()
    {
        fps?.Stop();
        tps?.Stop();
    }

    public void Release()
    {
        fps?.Release();
        tps?.Release();
    }
}
