/*
 * Checks when marks on walls are left out, fade or give way to later ones, and how SurfaceCutter
 * ends a mark at an edge. The tests of Decals add marks, write them to a SpriteList and count its
 * vertices, six for each mark.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

public sealed class DecalsTests
{
    /// <summary>Marks multiply the wall: many of them on each other would shine.</summary>
    [Fact]
    public void A_magazine_emptied_at_one_place_leaves_one_mark()
    {
        using var test = new TestWorld();
        Decals decals = test.World.Drawing.Decals;
        var mark = new PictureSprite(new Texture(new Picture(2, 2)));
        // Six shots hit two places. Around x = 0 they lie within 0.05 of each other, far less than
        // the mark's size of 0.2, so one mark remains there and one near x = 1.
        foreach (float x in new[] { 0, 0.01f, 1, -0.02f, 0.03f, 1.01f })
            decals.Add(mark, new Vector3(x, 1, 0), Vector3.UnitZ, 0.2f, 0, Color.White);

        var list = new SpriteList();
        decals.Write(list);
        list.End();
        const int verticesOfMark = 6;
        Assert.Equal(2 * verticesOfMark, list.Count);
    }

    [Fact]
    public void A_climbing_burst_leaves_its_way_on_the_wall()
    {
        using var test = new TestWorld();
        Decals decals = test.World.Drawing.Decals;
        var mark = new PictureSprite(new Texture(new Picture(2, 2)));
        for (int shot = 0; shot < 11; shot++)
            decals.Add(mark, new Vector3(0, 1 + (shot * 0.07f), 0), Vector3.UnitZ, 0.2f, 0, Color.White);

        var list = new SpriteList();
        decals.Write(list);
        list.End();
        // A distance of 0.07 is too near for another mark and 0.14 is enough, so shots 0, 2, 4, 6,
        // 8 and 10 leave one: six marks of six vertices.
        Assert.Equal(6 * 6, list.Count);   // each second shot has room for a mark
    }

    /// <summary>Walls at which everybody fights were all holes after some minutes.</summary>
    [Fact]
    public void Where_many_marks_lie_together_the_old_ones_fade()
    {
        using var test = new TestWorld();
        Decals decals = test.World.Drawing.Decals;
        var mark = new PictureSprite(new Texture(new Picture(2, 2)));
        decals.Add(mark, new Vector3(-9, 1, 0), Vector3.UnitZ, 0.2f, 0, Color.White);
        for (int shot = 0; shot < 9; shot++)
            decals.Add(mark, new Vector3(shot * 0.1f, 1, 0), Vector3.UnitZ, 0.2f, 0, Color.White);

        // The times add up, because the calls step the same world: the marks are counted after
        // about 3, 7 and 27 seconds.
        Assert.Equal(10, MarksAfter(3));
        Assert.Equal(6, MarksAfter(4));   // the lonely one, and the last five of the crowd
        Assert.Equal(6, MarksAfter(20));

        int MarksAfter(float seconds)
        {
            for (float time = 0; time < seconds; time += 0.1f)
                test.World.Step(0.1f);
            var list = new SpriteList();
            decals.Write(list);
            list.End();
            return list.Count / 6;
        }
    }

    [Fact]
    public void However_many_there_were_the_latest_are_drawn_at_once()
    {
        using var test = new TestWorld();
        Decals decals = test.World.Drawing.Decals;
        var marks = new Texture(new Picture(2, 2));
        var list = new SpriteList();
        // The second call adds 10,000 marks to those already there. An equal count shows that old
        // ones give way; it counts vertices, so at most 1,666 marks are kept.
        int first = Fill(), later = Fill();
        Assert.InRange(first, 1, 10_000);
        Assert.Equal(first, later);

        int Fill()
        {
            for (int i = 0; i < 10_000; i++)
                decals.Add(new PictureSprite(marks, i % 2 == 0 ? new(0, 0, 1, 1) : new(0, 0, 0.5f, 1)), new Vector3(i, 1, 0), Vector3.UnitZ, 0.2f, 0, Color.White);
            list.Clear();
            decals.Write(list);
            list.End();
            // All marks have to end up in a single run, although they alternate between two parts
            // of the texture.
            Assert.Single(list.Runs.ToArray());
            return list.Count;
        }
    }

    /// <summary>One shot at a window left a star across its pane and its frame.</summary>
    [Fact]
    public void A_mark_on_a_pane_ends_before_the_frame()
    {
        const float edge = 0.04f, thickness = 0.02f;
        ModelMesh[] window = [Square(-1, edge, 0), Square(edge, 1, thickness)];
        var cutter = new SurfaceCutter();
        List<Vector3> corners = cutter.Cut(window, Vector3.Zero, Vector3.UnitX * 0.1f, Vector3.UnitY * 0.1f);
        // Uncut, the mark would reach from -0.1 to 0.1. It keeps its left end and stops at 0.04,
        // where the frame begins 0.02 in front of the pane.
        Assert.Equal(-0.1f, corners.Min(corner => corner.X), 0.001f);
        Assert.Equal(edge, corners.Max(corner => corner.X), 0.001f);

        // In a fight, marks are cut in every frame.
        Assert.Equal(0, Garbage.Of(() => cutter.Cut(window, Vector3.Zero, Vector3.UnitX * 0.1f, Vector3.UnitY * 0.1f)));

        // The last six indices repeat both triangles the other way round, so the square has a face
        // on each side.
        static ModelMesh Square(float left, float right, float z) =>
            new("Square", [new(left, -1, z), new(right, -1, z), new(right, 1, z), new(left, 1, z)], [0, 1, 2, 0, 2, 3, 0, 2, 1, 0, 3, 2]);
    }
}
