using Quorvane.Engine;

namespace Quorvane.Zandrove.Weapons;

/// <summary>Empty cases of one gun, heard when they reach the ground: with the shot, nobody would hear them.</summary>
sealed class FallingCases(Audio audio, string path)
{
    /// <summary>Seconds from the gun to the ground.</summary>
    const float Fall = 0.4f;

    /// <summary>So many are in the air or on the ground at once. The fastest gun throws out fourteen in a second.</summary>
    const int Most = 10;

    readonly SoundRing sounds = new(audio, path, Most);

    public void Drop() => sounds.Next().StartIn(Fall);
}
