using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>Lets hear what hits one player. A new hit cuts off the sound of the one before.</summary>
sealed class HitSoundPlayer(Audio audio, HitSoundEvents events)
{
    const string Helmet = "Helmet";

    readonly SoundInstance body = audio.Create(events.Body);
    readonly SoundInstance headshot = audio.Create(events.Headshot);

    /// <param name="place">Null for the player's own ears.</param>
    public void HitBody(Vector3? place) => body.StartAt(place);

    public void HitHead(bool hasHelmet, Vector3? place)
    {
        headshot.Set(Helmet, hasHelmet ? 1 : 0);
        headshot.StartAt(place);
    }

    public void Release()
    {
        body.Release();
        headshot.Release();
    }
}
