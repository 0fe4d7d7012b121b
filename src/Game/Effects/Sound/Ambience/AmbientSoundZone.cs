using Quorvane.Engine;

namespace Quorvane.Zandrove.Effects;

/// <summary>A place with a sound of its own, heard from its middle by a player who is in one of its boxes.</summary>
public sealed class AmbientSoundZone : Component
{
    SoundInstance sound = null!;
    int occupancy;

    public required string SoundEvent { get; init; }

    /// <summary>Somebody is in it who hears.</summary>
    public bool IsActive => occupancy > 0;

    public override void OnCreated()
    {
        sound = World.Audio.Create(SoundEvent);
        sound.Position = Transform.Position;
    }

    /// <summary>Boxes of one zone may overlap: the first one counts.</summary>
    public override void OnTriggerEnter(Collider other)
    {
        if (occupancy++ == 0)
            sound.Start();
    }

    public override void OnTriggerExit(Collider other)
    {
        if (--occupancy == 0)
            sound.End();
    }

    public override void OnDestroyed() => sound.Release();
}
