using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

[Collection("Window")]
public class CoveredWorldTests
{
    const int Width = 320, Height = 180;

    /// <summary>Behind a picture that covers the screen, the world is not drawn. It must be there again with the first pixel that shows it.</summary>
    [Fact]
    public void The_world_comes_back_when_a_picture_of_it_no_longer_covers_the_screen()
    {
        using var window = new GameWindow("test", Width, Height, visible: false);
        using var test = new TestWorld();
        Camera camera = new SceneObject("Eye").Add(new Camera { Background = Color.Hex(0x204060) });
        SceneObject canvas = new SceneObject("Canvas").With(new Canvas());
        RawImage picture = new SceneObject("Picture", canvas).With(Rectangle.Fill()).Add(new RawImage());
        canvas.Add(new Photographer { Camera = camera, Picture = picture });

        byte[] then = Take();
        camera.Background = Color.Hex(0xA03010);
        Assert.Equal(then, Take());
        Assert.Equal([0x20, 0x40, 0x60, 0xFF], then[..4]);

        picture.Color = Color.White.WithAlpha(0.5f);
        Assert.NotEqual(then, Take());
        picture.Color = Color.White;
        Assert.Equal(then, Take());
        picture.Rectangle.OffsetMax = new Vector2(-40, 0);
        Assert.Equal([0xA0, 0x30, 0x10, 0xFF], Take()[((Width - 1) * 4)..(Width * 4)]);
        picture.Owner.Active = false;
        Assert.Equal([0xA0, 0x30, 0x10, 0xFF], Take()[..4]);

        // One that was taken while no window looked is empty, and hides nothing.
        picture.Owner.Active = true;
        picture.Rectangle.OffsetMax = Vector2.Zero;
        canvas.Require<Photographer>().Enabled = true;
        test.Step();
        Assert.Equal([0xA0, 0x30, 0x10, 0xFF], Take()[..4]);

        byte[] Take() => window.StepToPicture(test.World, 1f / 60).Pixels;
    }

    /// <summary>A look through a telescope is dark at both sides. Nothing is drawn there, until something shows through again.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(0.75f)]   // each pixel of the window mixes some of the world's: next to the bars, these were of an older picture
    public void The_world_is_whole_between_dark_bars_and_at_once_when_they_are_gone(float scale)
    {
        using var window = new GameWindow("test", Width, Height, visible: false);
        using var test = new TestWorld();
        test.World.Drawing.Quality = new DrawingQuality { ResolutionScale = scale };
        new SceneObject("Level").Add(new LevelRenderer { Level = Quorvane.Engine.Assets.Load<BakedLevel>("levels/square/level.json") });
        Camera camera = new SceneObject("Eye").Add(new Camera());
        SceneObject canvas = new SceneObject("Canvas").With(new Canvas());
        Image[] bars = [AddBar(0, 0.4f), AddBar(0.7f, 1)];
        uint[] whole = Look(90, default), before = Look(0, default), barred = Look(90, Color.Hex(0x102030)), sheer = Look(0, Color.Hex(0x102030).WithAlpha(0.5f)), again = Look(90, default);

        Assert.Equal(whole, again);
        for (int i = 0; i < whole.Length; i++)
        {
            bool isInBar = i % Width is < 128 or >= 224;
            Assert.Equal(isInBar ? 0xFF302010 : whole[i], barred[i]);
            Assert.True(!isInBar || sheer[i] != before[i]);
        }

        Image AddBar(float left, float right) => new SceneObject("Bar", canvas).With(Rectangle.Between(new(left, 0), new(right, 1))).Add(new Image());

        uint[] Look(float yaw, Color bar)
        {
            camera.Transform.SetPose(new Vector3(-3.2f, 1.6f, -1.2f), Rotations.FromAngles(0, yaw));
            foreach (Image image in bars)
                image.Color = bar;
            return [.. System.Runtime.InteropServices.MemoryMarshal.Cast<byte, uint>(window.StepToPicture(test.World, 1f / 60).Pixels)];
        }
    }

    /// <summary>All at once it takes a third of a second, in which nobody can use what lies on the picture.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]   // a plain area, such as lies below a picture that is still being read
    public void A_level_is_prepared_little_by_little_behind_whatever_hides_it(bool isPicture)
    {
        using var window = new GameWindow("test", Width, Height, visible: false);
        using var test = new TestWorld();
        new SceneObject("Level").Add(new LevelRenderer { Level = Quorvane.Engine.Assets.Load<BakedLevel>("levels/square/level.json") });
        Camera camera = new SceneObject("Eye").Add(new Camera());
        camera.Transform.Position = new Vector3(-3.2f, 1.6f, -1.2f);
        SceneObject canvas = new SceneObject("Canvas").With(new Canvas());
        var cover = new Texture(new Picture(1, 1, [0, 0, 0, 255])) { IsOpaque = true };
        RawImage picture = new SceneObject("Picture", canvas).With(Rectangle.Fill()).Add(isPicture ? new RawImage { Texture = cover } : new RawImage { Color = Color.Black });
        var waiting = canvas.Add(new Waiting());
        SceneObject soldier = Quorvane.Engine.Assets.Load<Model>("models/characters/ct_trooper.glb").Place("soldier");
        var gone = new Texture(new Picture(4, 4));
        test.World.Destroy(gone);
        soldier.GetBelow<SkinnedMeshRenderer>()!.Material = new Material { Texture = gone };   // nobody waits for it

        for (int frame = 0; waiting.Frames == frame && frame < 200; frame++)
            Assert.Equal([0, 0, 0, 255], window.StepToPicture(test.World, 1f / 60).Pixels[..4]);
        Assert.InRange(waiting.Frames, 5, 100);

        picture.Owner.Active = false;
        Assert.True(window.StepToPicture(test.World, 1f / 60).Pixels.Distinct().Count() > 100);
    }

    /// <summary>Graphics memory keeps it for as long. The menu's world comes back after each match.</summary>
    [Fact]
    public void A_level_that_nobody_has_seen_for_a_minute_comes_back_as_it_was()
    {
        using var window = new GameWindow("test", Width, Height, visible: false);
        using var test = new TestWorld();
        SceneObject level = new SceneObject("Level").With(new LevelRenderer { Level = Quorvane.Engine.Assets.Load<BakedLevel>("levels/square/level.json") });
        Camera camera = new SceneObject("Eye").Add(new Camera());
        camera.Transform.Position = new Vector3(-3.2f, 1.6f, -1.2f);
        byte[] then = Take();

        level.Active = camera.Owner.Active = false;
        for (int frame = 0; frame < 3700; frame++)
            window.Step(test.World, 1f / 60);
        level.Active = camera.Owner.Active = true;
        Assert.Equal(then, Take());

        byte[] Take() => window.StepToPicture(test.World, 1f / 60).Pixels;
    }

    /// <summary>Counts frames until the world is prepared.</summary>
    sealed class Waiting : Component
    {
        public int Frames { get; private set; }

        public override void Update(float seconds) => Frames += World.Drawing.IsPrepared ? 0 : 1;
    }

    /// <summary>Takes one picture in the middle of a frame, as the death of a player does.</summary>
    sealed class Photographer : Component
    {
        public required Camera Camera { get; init; }

        public required RawImage Picture { get; init; }

        public override void Update(float seconds)
        {
            Picture.Texture = Camera.TakePicture(Width, Height);
            Enabled = false;
        }
    }
}
