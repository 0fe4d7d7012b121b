/*
 * Checks the coloured line around bodies, pixel by pixel. Each test draws a scene, changes an
 * outline or who is there, draws again, and compares the same places in both pictures through At.
 * White is the background and so stands for nobody. Where single colours are compared,
 * antialiasing is off, because a smoothed edge would be neither body, line nor background. The
 * order of the pictures matters, as each one shows the state that the changes before it have left.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

[Collection("Window")]
public sealed class OutlineTests
{
    const int Width = 320, Height = 180;

    /// <summary>
    /// Far enemies were a few dots. A line inside their edge hid what was left of them, and arms and straps before the chest had lines, too.
    /// </summary>
    [Theory]
    [InlineData(2.5f, 2)]
    [InlineData(8, 1.5f)]
    public void A_line_lies_around_the_whole_of_somebody_and_nowhere_on_them(float metres, float width)
    {
        using var window = new GameWindow("test", Width, Height, visible: false);
        using var test = new TestWorld();
        test.World.Drawing.Quality = new DrawingQuality { Antialiasing = 0 };
        Camera camera = new SceneObject("eye").Add(new Camera { Background = Color.White });
        camera.Transform.SetPose(new Vector3(0, 1, -metres), Quaternion.Identity);
        SceneObject soldier = Quorvane.Engine.Assets.Load<Model>("models/characters/ct_trooper.glb").Place("soldier");
        SkinnedMeshRenderer body = soldier.GetBelow<SkinnedMeshRenderer>()!;
        // Taken before there is an outline, it tells for each pixel whether it belongs to the
        // body.
        Picture plain = window.StepToPicture(test.World, 1 / 60f);
        var line = new Outline(new Color(255, 0, 0), width);
        body.Outline = line;
        Picture lined = window.StepToPicture(test.World, 1 / 60f);

        int edge = 0, bare = 0;
        // Leaves out the outermost pixels, so that the four neighbours looked at below always lie
        // within the picture.
        for (int y = 1; y < Height - 1; y++)
        {
            for (int x = 1; x < Width - 1; x++)
            {
                if (At(plain, x, y) == Color.White)
                {
                    // Beside the body there is either still background or exactly the colour of
                    // the line, nothing mixed.
                    if (At(lined, x, y) != Color.White)
                        Assert.Equal(line.Color, At(lined, x, y));
                    continue;
                }

                // On the body nothing may change, so a line drawn inside its edge, or around an
                // arm before the chest, fails here.
                Assert.Equal(At(plain, x, y), At(lined, x, y));
                foreach (var (beside, above) in ((int, int)[])[(1, 0), (-1, 0), (0, 1), (0, -1)])
                {
                    if (At(plain, x + beside, y + above) != Color.White)
                        continue;
                    // Counts pairs of a body pixel and a background pixel next to it, so a
                    // background pixel in a corner counts more than once. One pair in twenty may
                    // lack the line.
                    edge++;
                    bare += At(lined, x + beside, y + above) == Color.White ? 1 : 0;
                }
            }
        }

        Assert.True(bare <= edge * 0.05f, $"{bare} of {edge} places at the edge have no line.");
    }

    /// <summary>From afar, the line alone was lost among flowers: there its colour lies over all of somebody, who stays as large as they are.</summary>
    [Fact]
    public void A_veil_brings_all_of_somebody_nearer_to_the_colour_of_their_line()
    {
        using var window = new GameWindow("test", Width, Height, visible: false);
        using var test = new TestWorld();
        test.World.Drawing.Quality = new DrawingQuality { Antialiasing = 0 };
        Camera camera = new SceneObject("eye").Add(new Camera { Background = Color.White });
        camera.Transform.SetPose(new Vector3(0, 1, -8), Quaternion.Identity);
        SkinnedMeshRenderer body = Quorvane.Engine.Assets.Load<Model>("models/characters/ct_trooper.glb").Place("soldier").GetBelow<SkinnedMeshRenderer>()!;
        body.Outline = new Outline(new Color(255, 0, 0), 1);
        Picture bare = window.StepToPicture(test.World, 1 / 60f);
        // The outline is a value, so a changed copy has to be assigned. Only the veil differs
        // between the two pictures.
        body.Outline = body.Outline.Value with { Veil = 0.3f };
        Picture veiled = window.StepToPicture(test.World, 1 / 60f);
        for (int y = 0; y < Height; y++)
        {
            for (int x = 0; x < Width; x++)
            {
                Color before = At(bare, x, y), now = At(veiled, x, y);
                if (before == Color.White || before == body.Outline.Value.Color)
                    Assert.Equal(before, now);
                else
                    Assert.True(now.R - now.G > before.R - before.G, $"{before} at {x}, {y} became {now}.");
            }
        }
    }

    /// <summary>
    /// Players saw a bare wall, and nobody who had shot them through it; then a flat brown figure, which seemed to stand before the wall. The same shade
    /// lies on all of it, also where an arm is before the chest.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(0.5f)]
    public void Around_who_is_half_behind_a_wall_the_whole_line_is_seen_and_the_wall_within_it(float shade)
    {
        using var window = new GameWindow("test", Width, Height, visible: false);
        using var test = new TestWorld();
        test.World.Drawing.Quality = new DrawingQuality { Antialiasing = 0 };
        Camera camera = new SceneObject("eye").Add(new Camera { Background = Color.White });
        camera.Transform.SetPose(new Vector3(0, 1, -4), Quaternion.Identity);
        SkinnedMeshRenderer body = Quorvane.Engine.Assets.Load<Model>("models/characters/ct_trooper.glb").Place("soldier").GetBelow<SkinnedMeshRenderer>()!;
        body.Outline = new Outline(new Color(255, 0, 0), 2, IsThroughWalls: true, Shade: shade);
        Picture free = window.StepToPicture(test.World, 1 / 60f);
        SceneObject wall = Quorvane.Engine.Assets.Load<Model>("models/characters/ct_trooper.glb").Place("wall");
        // A soldier stretched to a flat slab serves as the wall. It stands at z = -1, nearer to
        // the eye than the body at 0, and is moved aside so that it covers only a part of the
        // body.
        wall.Transform.SetPose(new Vector3(1.45f, -4, -1), Quaternion.Identity);
        wall.Transform.LocalScale = new Vector3(8, 8, 0.1f);
        Picture hidden = window.StepToPicture(test.World, 1 / 60f);
        // Leaves the wall alone in the last picture. The outline stays on the renderer, and the
        // loop below still reads its colour.
        body.Owner.Active = false;
        Picture bare = window.StepToPicture(test.World, 1 / 60f);

        int line = 0, wallWithin = 0, beside = 0;
        for (int y = 0; y < Height; y++)
        {
            for (int x = 0; x < Width; x++)
            {
                Color seen = At(hidden, x, y), before = At(bare, x, y);
                // The picture without the wall says what each pixel is: line, background or body.
                // The line must look the same whether or not the wall is before it, and only
                // places with the wall there are counted.
                if (At(free, x, y) == body.Outline!.Value.Color)
                {
                    Assert.Equal(At(free, x, y), seen);
                    line += before == Color.White ? 0 : 1;
                }
                else if (At(free, x, y) == Color.White)
                {
                    // Outside body and line, the wall must look as if nobody were behind it.
                    Assert.Equal(before, seen);
                }
                else if (before != Color.White)
                {
                    // With a shade of 0 the bare wall is expected. With 0.5 it is halfway to the
                    // line: a wall of 100, 100, 100 becomes about 178, 50, 50. Up to 2 steps of
                    // difference are allowed for rounding.
                    Color shaded = Color.Blend(before, body.Outline.Value.Color, shade);
                    Assert.True(Math.Abs(shaded.R - seen.R) < 3 && Math.Abs(shaded.G - seen.G) < 3 && Math.Abs(shaded.B - seen.B) < 3, $"{before} at {x}, {y} became {seen}.");
                    wallWithin++;
                }
                else
                {
                    // Here the body is not covered, so it keeps its own colours, without any
                    // shade.
                    Assert.Equal(At(free, x, y), seen);
                    beside++;
                }
            }
        }

        // Each case has to occur often enough; if the wall missed the body or hid it whole, the
        // checks above would pass without having tested much.
        Assert.True(line > 100 && wallWithin > 200 && beside > 200, $"Of them {line} places of the line are before the wall, {wallWithin} within it, and {beside} beside it.");
    }

    /// <summary>Whoever stood behind covered it, and two enemies were one red clump. One who stands aside of both is drawn with either.</summary>
    [Theory]
    [InlineData(0, 1, 2)]
    [InlineData(2, 1, 0)]
    public void The_nearer_of_two_keeps_the_whole_line(params int[] order)
    {
        using var window = new GameWindow("test", Width, Height, visible: false);
        using var test = new TestWorld();
        test.World.Drawing.Quality = new DrawingQuality { Antialiasing = 0 };
        Camera camera = new SceneObject("eye").Add(new Camera { Background = Color.White });
        camera.Transform.SetPose(new Vector3(0, 1, -4), Quaternion.Identity);
        // From the eye at z = -4, the first is nearest, the second stands behind and slightly
        // beside them, so that their lines cross, and the third is well to the left. The bodies
        // are made in either order, as the result must not depend on it.
        Vector3[] places = [new(0, 0, 0), new(0.3f, 0, 2), new(-2.5f, 0, 1)];
        var bodies = new SkinnedMeshRenderer[places.Length];
        foreach (int i in order)
        {
            SceneObject soldier = Quorvane.Engine.Assets.Load<Model>("models/characters/ct_trooper.glb").Place("soldier");
            soldier.Transform.Position = places[i];
            bodies[i] = soldier.GetBelow<SkinnedMeshRenderer>()!;
        }

        var line = new Outline(new Color(255, 0, 0), 2);
        bodies[0].Outline = line;
        // Takes the one behind out of the first picture, which thus shows the whole line of the
        // nearest. The third is there but has no line yet.
        bodies[1].Owner.Active = false;
        Picture alone = window.StepToPicture(test.World, 1 / 60f);
        bodies[1].Owner.Active = true;
        // Another group for each keeps the lines apart; the blue tells the line of the one behind
        // from the red one that must win.
        bodies[1].Outline = line with { Color = new Color(0, 0, 255), Group = 1 };
        bodies[2].Outline = line with { Group = 2 };
        Picture both = window.StepToPicture(test.World, 1 / 60f);

        int seen = 0, between = 0;
        for (int y = 0; y < Height; y++)
        {
            for (int x = 0; x < Width; x++)
            {
                between += At(both, x, y) == WorldRenderer.BetweenColor ? 1 : 0;
                if (At(alone, x, y) != line.Color)
                    continue;
                seen++;
                // Each pixel that the nearest one's line had when alone must still have its
                // colour.
                Assert.Equal(line.Color, At(both, x, y));
            }
        }

        Assert.True(seen > 100);
        Assert.True(between > 50, "Nothing dark parts the two lines.");
    }

    [Fact]
    public void Whatever_hides_somebody_hides_their_line()
    {
        using var window = new GameWindow("test", Width, Height, visible: false);
        using var test = new TestWorld();
        Camera camera = new SceneObject("eye").Add(new Camera { Background = Color.White });
        camera.Transform.SetPose(new Vector3(0, 1, -4), Quaternion.Identity);
        SceneObject soldier = Quorvane.Engine.Assets.Load<Model>("models/characters/ct_trooper.glb").Place("soldier");
        // One large triangle at z = -2, between the eye and the soldier, with its normals towards
        // the eye.
        new SceneObject("wall").Add(new MeshRenderer
        {
            Mesh = new ModelMesh("wall", [new(-9, -9, -2), new(0, 9, -2), new(9, -9, -2)], [0, 1, 2]) { Normals = [-Vector3.UnitZ, -Vector3.UnitZ, -Vector3.UnitZ] },
        });
        byte[] wall = window.StepToPicture(test.World, 1 / 60f).Pixels;
        soldier.GetBelow<SkinnedMeshRenderer>()!.Outline = new Outline(new Color(255, 0, 0), 3);

        // The soldier was already behind the wall in the first picture, so the new outline is the
        // only change. It doesn't ask to be seen through walls, and not one byte may differ.
        Assert.Equal(wall, window.StepToPicture(test.World, 1 / 60f).Pixels);
    }

    static Color At(Picture picture, int x, int y)
    {
        // Pixels lie row by row with four bytes each, and the fourth is left out. In a picture 320
        // wide, column 10 of row 2 begins at (640 + 10) * 4 = 2600.
        int i = ((y * picture.Width) + x) * 4;
        return new Color(picture.Pixels[i], picture.Pixels[i + 1], picture.Pixels[i + 2]);
    }
}
