/*
 * Compares pictures drawn with and without the camera's KeepsSurroundings, and takes one picture
 * without the level. The constructor builds the window, the world and the scene; xUnit makes a new
 * object for each test, so no test sees what another has moved. Take steps the world by one frame
 * and returns the window's pixels, which AssertSame and Differing compare.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

/// <summary>A soldier in a level, as the menu shows one.</summary>
[Collection("Window")]
public sealed class SurroundingsTests : IDisposable
{
    readonly GameWindow window = new("test", 320, 180, visible: false);
    readonly TestWorld test = new();
    readonly SceneObject soldier;
    readonly Camera camera;

    public SurroundingsTests()
    {
        new SceneObject("Level").Add(new LevelRenderer { Level = Quorvane.Engine.Assets.Load<BakedLevel>("levels/square/level.json") });
        soldier = Quorvane.Engine.Assets.Load<Model>("models/characters/ct_trooper.glb").Place("soldier");
        soldier.Transform.Position = new Vector3(-3.4f, 0, -4.8f);
        camera = new SceneObject("eye").Add(new Camera());
        camera.Transform.Position = new Vector3(-3.2f, 1.6f, -1.2f);
        camera.Transform.LookAt(soldier.Transform.Position + Vector3.UnitY);
    }

    public void Dispose()
    {
        // The last made is the first to go: the world ends while its window is still there.
        test.Dispose();
        window.Dispose();
    }

    [Fact]
    public void Surroundings_that_are_kept_look_as_if_they_were_drawn_anew()
    {
        byte[] drawn = Take();
        camera.KeepsSurroundings = true;
        AssertSame(drawn, Take());
        byte[] kept = Take();
        AssertSame(drawn, kept);

        soldier.Transform.Position += Vector3.UnitX;
        // Only the surroundings may be kept. The soldier has moved, so more than 1000 of the
        // 57,600 pixels must change.
        Assert.True(Differing(kept, Take()) > 1000);

        // From elsewhere they are another picture.
        camera.Transform.Position += Vector3.UnitY;
        kept = Take();
        Assert.Equal(kept, Take());
        camera.KeepsSurroundings = false;
        // Take draws without keeping here, and so gives the picture that the kept one has to
        // match.
        AssertSame(Take(), kept);
    }

    /// <summary>The same but for single pixels at edges, which fall to one surface or its neighbour.</summary>
    static void AssertSame(byte[] expected, byte[] actual) => Assert.InRange(Differing(expected, actual), 0, 150);

    static int Differing(byte[] one, byte[] other)
    {
        int count = 0;
        // Four bytes are one pixel, which counts once however many of them differ. The other array
        // must be at least as long.
        for (int i = 0; i < one.Length; i += 4)
        {
            if (!one.AsSpan(i, 4).SequenceEqual(other.AsSpan(i, 4)))
            {
                count++;
            }
        }

        return count;
    }

    [Fact]
    public void A_picture_without_the_level_is_clear_around_the_soldier()
    {
        var photographer = camera.Owner.Add(new Photographer());
        (camera.SeesLevel, camera.Background) = (false, Color.Black.WithAlpha(0));
        // This step runs the photographer's Update, which takes the picture. What the window shows
        // isn't used.
        Take();
        byte[] pixels = photographer.Taken!.Picture.Pixels;
        Assert.Equal(0, pixels[3]);
        // The alpha of column 160 in row 90, the middle of the picture, where the camera looks at
        // the soldier.
        Assert.Equal(255, pixels[(((90 * 320) + 160) * 4) + 3]);
    }

    byte[] Take() => window.StepToPicture(test.World, 1f / 60).Pixels;

    sealed class Photographer : Component
    {
        public Texture? Taken { get; private set; }

        public override void Update(float seconds) => Taken = Require<Camera>().TakePicture(320, 180);
    }
}
