/*
 * Draws one scene, a soldier in a level, with several drawing settings and compares the pixels.
 * Take hands a setting to the world, steps one frame and returns what was drawn. The changed
 * settings are copies of the best one that differ in a single value, so a different picture is
 * owed to that value. One window and one world draw all the frames, one after the other.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

[Collection("Window")]
public class QualityTests
{
    /// <summary>A setting that changes nothing is a lie to the player.</summary>
    [Fact]
    public void Each_quality_setting_changes_the_picture()
    {
        using var window = new GameWindow("test", 640, 360, visible: false);
        using var test = new TestWorld();
        new SceneObject("Level").Add(new LevelRenderer { Level = Quorvane.Engine.Assets.Load<BakedLevel>("levels/square/level.json") });
        SceneObject soldier = Quorvane.Engine.Assets.Load<Model>("models/characters/ct_trooper.glb").Place("soldier");
        soldier.Transform.Position = new Vector3(-3.4f, 0, -4.8f);
        Camera camera = new SceneObject("eye").Add(new Camera());
        camera.Transform.Position = new Vector3(-3.2f, 1.6f, -1.2f);
        camera.Transform.LookAt(soldier.Transform.Position + Vector3.UnitY);

        var best = new DrawingQuality { Antialiasing = 0 };
        byte[] reference = Take(best);
        // Two frames with equal settings must be equal to the byte, or the differences below would
        // prove nothing.
        Assert.Equal(reference, Take(best));
        Assert.NotEqual(reference, Take(best with { Antialiasing = 4 }));
        Assert.NotEqual(reference, Take(best with { ResolutionScale = 0.5f }));
        Assert.NotEqual(reference, Take(best with { TextureReduction = 2 }));
        Assert.NotEqual(reference, Take(best with { DetailLevel = 3 }));
        Assert.NotEqual(reference, Take(best with { Effects = EffectQuality.Low }));
        // Nothing of the settings tried in between may stick.
        Assert.Equal(reference, Take(best));
        Assert.Empty(test.Log.Lines);

        byte[] Take(DrawingQuality quality)
        {
            test.World.Drawing.Quality = quality;
            return window.StepToPicture(test.World, 1f / 60).Pixels;
        }
    }
}
