using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Worlds;

/// <summary>Nine bots run beside a player, each in a world of its own that nobody looks at.</summary>
public class UnwatchedWorldTests
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Particles_fly_and_sounds_play_only_for_somebody(bool isWatched)
    {
        using var test = new TestWorld(new WorldOptions { IsWatched = isWatched });
        int burst = test.World.Drawing.Particles.Play(Assets.Load<ParticleEffect>("data/effects/bomb-explosion.json"), Vector3.Zero, Quaternion.Identity);
        SoundInstance beep = new(test.World.Audio, "beep", new SoundEventData { Clips = ["beep"] });
        test.World.Audio.Clips.Load = static _ => new SoundClip(new short[48000], 1, 48000);
        beep.Start();
        test.Step();
        Assert.Equal((isWatched, isWatched), (test.World.Drawing.Particles.IsPlaying(burst), beep.IsPlaying));

        var ring = new SoundRing(test.World.Audio, "ambience/level_default", 2);
        Assert.Equal(isWatched, ring.Next() != ring.Next());   // nothing is kept for what nobody hears at once
    }
}
