using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Weapons;

/// <summary>
/// Shots of one gun that follow each other: the one before fades while the next is heard, and the last rings out.
/// </summary>
sealed class ShotSoundRing(Audio audio, string path)
{
    /// <summary>So many shots of one gun are heard at once.</summary>
    const int Tails = 4;

    /// <summary>Seconds without a shot after which the next one begins a new burst.</summary>
    const float Pause = 0.3f;

    /// <summary>Seconds by which a shot is held back at most. After a stall the rhythm is lost anyway.</summary>
    const float LongestDelay = 0.05f;

    readonly SoundRing sounds = new(audio, path, Tails);
    double lastTime;
    float latest;

    /// <param name="place">Null for the shooter's own ears.</param>
    /// <param name="distance">Metres to the listener. From afar a shot is mostly echo.</param>
    /// <param name="ago">Seconds since the shot fell.</param>
    /// <param name="lowAmmo">The event may sound otherwise while the magazine is nearly empty.</param>
    public void StartNext(Vector3? place, float distance, float ago, bool lowAmmo = false)
    {
        sounds.Last?.End();
        SoundInstance next = sounds.Next();
        next.Position = place;
        next.Set("Distance", distance);
        next.Set("LowAmmo", lowAmmo ? 1 : 0);

        // Frames notice shots unevenly, and a burst that was heard by frames would stumble: all its shots are heard as late as
        // the latest. The frame's time is that of its beginning, so its length counts too.
        WorldClock clock = World.Current.Clock;
        float late = Math.Min(ago + clock.FrameTime, LongestDelay);
        latest = clock.Time - lastTime > Pause ? late : Math.Max(latest, late);
        lastTime = clock.Time;
        next.StartIn(latest - late);
    }

    public void Release() => sounds.Release();
}
