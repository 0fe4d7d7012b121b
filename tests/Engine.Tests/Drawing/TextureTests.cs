/*
 * Checks when textures get their pixels: which thread reads the file, how many are read at once,
 * when they go, and what is seen meanwhile. Reading goes on beside the game, so the tests repeat
 * single frames through Patience.Until until the result is there, in worlds that run on the
 * system's clock. Where it matters what the output holds, a turn in BeforeDraw notes it in each
 * frame.
 */
using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

[Collection("Window")]
public class TextureTests
{
    [Fact]
    public void A_picture_of_a_catalogue_is_read_beside_the_game_each_time_somebody_looks_at_it()
    {
        using var test = new TestWorld(new WorldOptions { RealTime = TimeProvider.System });
        Texture texture = Assets.Load<PictureSprite>("pictures/skins/AKRTiger.png").Texture;
        Assert.InRange(texture.Width, 100, 1000);
        // Twice, because after ForgetPixels the next look must lead to a new reading.
        for (int look = 0; look < 2; look++)
        {
            // Another thread may be done with it before this one goes on: what was allocated here tells who has read it.
            long before = GC.GetAllocatedBytesForCurrentThread();
            texture.PreparePixels();
            // Unpacked pixels take four bytes each. At most one byte for each may be allocated
            // here, so this thread can't have unpacked them itself.
            Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, texture.Width * texture.Height);
            Assert.True(Patience.Until(() =>
            {
                test.Step();
                return texture.PreparePixels();
            }));
            Assert.Equal(texture.Width, texture.Picture.Width);
            texture.ForgetPixels();
        }
    }

    /// <summary>All worlds share the picture. Bots load the same screens as the player, and may leave before it is read.</summary>
    [Fact]
    public void A_game_that_nobody_sees_leaves_the_reading_to_the_one_that_is_seen()
    {
        Texture texture = Assets.Load<PictureSprite>("pictures/skins/M4Tiger.png").Texture;
        // The bot's world has no window and is gone after one step, but the texture stays. What
        // was asked for here must not keep the next world from getting it read.
        using (var bot = new TestWorld(new WorldOptions { RealTime = TimeProvider.System }))
        {
            texture.ReadAhead();
            bot.Step();
        }

        using var window = new GameWindow("test", 64, 64, visible: false);
        using var test = new TestWorld(new WorldOptions { RealTime = TimeProvider.System });
        texture.ReadAhead();
        Assert.True(Patience.Until(() =>
        {
            window.Step(test.World, 1 / 60f);
            return texture.SmallerCopies != null;
        }));
    }

    /// <summary>Those of the vote for the next level took four processors at once, and frames waited for the others.</summary>
    [Fact]
    public void Large_pictures_that_will_be_seen_later_are_read_one_after_the_other()
    {
        using var window = new GameWindow("test", 64, 64, visible: false);
        using var test = new TestWorld(new WorldOptions { RealTime = TimeProvider.System });
        // beingRead is how many are inside Retouch now, most is the highest such number, and all
        // counts those that are done.
        int beingRead = 0, most = 0, all = 0;
        for (int i = 0; i < 3; i++)
        {
            Texture texture = Texture.OnDemand("pictures/menu/play.jpg");
            texture.Retouch = _ =>
            {
                most = Math.Max(most, Interlocked.Increment(ref beingRead));
                // The pause holds a reader inside, so that a second one at work at the same time
                // would be counted.
                Thread.Sleep(50);
                Interlocked.Decrement(ref beingRead);
                Interlocked.Increment(ref all);
            };
            texture.ReadAhead();
        }

        using World.Scope scope = World.EnterNone();   // as in a game
        Assert.True(Patience.Until(() =>
        {
            window.Step(test.World, 1 / 60f);
            return all == 3;
        }));
        Assert.Equal(1, most);
    }

    /// <summary>The menu held a hundred megabytes of the match before it.</summary>
    [Fact]
    public void Pictures_of_a_screen_that_is_left_for_good_go_at_once()
    {
        using var window = new GameWindow("test", 64, 64, visible: false);
        using var test = new TestWorld(new WorldOptions { RealTime = TimeProvider.System });
        SceneObject canvas = new SceneObject("Canvas").With(new Canvas());
        RawImage[] images = [Show("M4Tiger"), Show("AKRTiger")];
        var has = new bool[images.Length];
        // Noted before the frame is drawn, so it doesn't show yet what this frame's drawing
        // changes.
        test.World.AddTurn(FrameStage.BeforeDraw, _ => has = [.. images.Select(image => test.World.Drawing.Output!.Has(image.Texture!))]);
        Assert.True(Patience.Until(() =>
        {
            window.Step(test.World, 1 / 60f);
            return has.All(static h => h);
        }));
        images[0].Owner.Active = false;
        test.World.Drawing.ForgetUnseen();
        // Two frames, since what goes while the first is drawn is noted only in the second.
        for (int frame = 0; frame < 2; frame++)
            window.Step(test.World, 1 / 60f);
        Assert.Equal([false, true], has);

        RawImage Show(string skin) => new SceneObject(skin, canvas).With(Rectangle.Fill()).Add(new RawImage { Texture = Assets.Load<PictureSprite>($"pictures/skins/{skin}.png").Texture });
    }

    [Fact]
    public void Nobody_waits_for_a_picture_that_cannot_be_read()
    {
        string file = Path.GetTempFileName();
        // The first 100 bytes of the PNG hold its header with the size, but the pixels are cut
        // off.
        File.WriteAllBytes(file, File.ReadAllBytes(AssetFolder.PathOf("pictures/skins/M4Tiger.png"))[..100]);
        using var window = new GameWindow("test", 64, 64, visible: false);
        using var test = new TestWorld(new WorldOptions { RealTime = TimeProvider.System });
        var expected = new List<int>();
        test.World.AddTurn(FrameStage.BeforeDraw, _ => expected.Add(test.World.Drawing.Output!.Expected));
        Texture.OnDemand(file).ReadAhead();
        Assert.True(Patience.Until(() =>
        {
            window.Step(test.World, 1 / 60f);
            // The number must have been 1 before a 0 counts: 0, 1, 0 ends the wait, while 0, 0
            // goes on.
            return expected.Contains(1) && expected[^1] == 0;
        }));
        // One error for the file, however many frames went by.
        Assert.Equal(1, test.Log.TakeErrors(file));
        File.Delete(file);
    }

    /// <summary>The faces of a match are one picture, which changes with each player who comes: those who are there must not flicker.</summary>
    [Fact]
    public void A_picture_that_changes_is_seen_until_the_new_one_is()
    {
        const int side = 64;
        using var window = new GameWindow("test", side, side, visible: false);
        using var test = new TestWorld(new WorldOptions { RealTime = TimeProvider.System });
        var texture = new Texture(Plain(250, 0));
        SceneObject canvas = new SceneObject("Canvas").With(new Canvas());
        new SceneObject("Picture", canvas).With(Rectangle.Fill()).Add(new RawImage { Texture = texture });
        // This picture is in memory already, so the very first frame must show it.
        Assert.Equal((250, 0), Middle());

        texture.Replace(Plain(0, 250));
        var seen = new List<(byte, byte)>();
        Assert.True(Patience.Until(() =>
        {
            seen.Add(Middle());
            return seen[^1] == (0, 250);
        }));
        // Each frame before the first green one must be purely red: black or a mixture would be a
        // flicker.
        Assert.All(seen.SkipLast(1), static color => Assert.Equal((250, 0), color));

        static Picture Plain(byte red, byte green) => new(side, side, [.. Enumerable.Repeat<byte[]>([red, green, 0, 255], side * side).SelectMany(static pixel => pixel)]);

        (byte Red, byte Green) Middle()
        {
            byte[] pixels = window.StepToPicture(test.World, 1 / 60f).Pixels;
            // The middle pixel begins at byte (32 * 64 + 32) * 4 = 8320.
            int at = ((side / 2 * side) + (side / 2)) * 4;
            return (pixels[at], pixels[at + 1]);
        }
    }
}
