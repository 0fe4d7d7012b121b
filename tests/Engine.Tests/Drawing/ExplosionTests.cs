/*
 * Plays a bomb's effect and reads the pixel in the middle of the picture to tell whether fire,
 * then smoke, stands higher than the roofs. The background is pure blue, so red there has to come
 * from the effect. Time runs on from one call of SeenAfter to the next: the fire is judged after
 * half a second, the smoke about one, two and three seconds later.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

[Collection("Window")]
public sealed class ExplosionTests
{
    /// <summary>Whoever stood behind a house saw nothing of the bomb that had just decided the round.</summary>
    /// <param name="earlier">So many exploded before. No two are alike, and in some the column had a gap.</param>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    [InlineData(5)]
    public void Fire_and_then_smoke_stand_above_every_roof(int earlier)
    {
        const float highestRoof = 14, frame = 1f / 60;
        using var window = new GameWindow("test", 64, 64, visible: false);
        using var test = new TestWorld();
        Camera camera = new SceneObject("eye").Add(new Camera { Background = Color.Hex(0x0000FF) });
        camera.Transform.SetPose(new Vector3(0, highestRoof + 2, -30), Quaternion.Identity);
        ParticleEffect explosion = Quorvane.Engine.Assets.Load<ParticleEffect>("data/effects/bomb-explosion.json");
        // Counts down, so that the last one played is at the origin, before the camera; the
        // earlier ones explode 1000 or more to the side, out of sight.
        for (int i = earlier; i >= 0; i--)
            test.World.Drawing.Particles.Play(explosion, new Vector3(i * 1000, 0, 0), Rotations.Look(Vector3.UnitY, Vector3.UnitZ));

        (byte red, byte blue) = SeenAfter(0.5f);
        Assert.True(red > 200 && blue < 120, $"The fire has {red} of red and {blue} of blue.");
        for (int second = 0; second < 3; second++)
        {
            (red, _) = SeenAfter(1);
            Assert.True(red > 60, $"The smoke has {red} of red.");
        }

        (byte Red, byte Blue) SeenAfter(float seconds)
        {
            // Starts at one frame instead of zero, because StepToPicture takes the last step
            // itself.
            for (float time = frame; time < seconds; time += frame)
                test.World.Step(frame);
            Picture picture = window.StepToPicture(test.World, frame);
            int middle = ((picture.Height / 2 * picture.Width) + (picture.Width / 2)) * 4;
            return (picture.Pixels[middle], picture.Pixels[middle + 2]);
        }
    }
}
