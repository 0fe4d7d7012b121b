using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

public sealed class WallPictureTests : IDisposable
{
    readonly TestWorld test = new();
    readonly Camera camera = new SceneObject("Eye").Add(new Camera());

    /// <summary>Somebody stands 5 m before a wall of 4 × 4 m that faces them, and looks straight at its middle.</summary>
    [Theory]
    [InlineData(0, 0, 4, true)]       // behind it
    [InlineData(1.5, 0, 4, true)]
    [InlineData(3.8, 0, 4, false)]    // half of it beside the edge
    [InlineData(5, 0, 4, false)]
    [InlineData(0, 5, 4, false)]      // above
    [InlineData(0, 0, -2, false)]     // between the wall and the eye
    [InlineData(0, 0, 0, false)]      // in the wall
    [InlineData(0, 0, -8, true)]      // behind the eye
    [InlineData(40, 0, 0, true)]      // beside the picture
    public void A_wall_hides_only_what_is_wholly_behind_it(float x, float y, float z, bool isHidden)
    {
        WallPicture picture = Look(new Vector3(0, 0, -5), [new(-2, -2, 0), new(-2, 2, 0), new(2, 2, 0), new(2, -2, 0)]);
        Bounds box = Bounds.FromCentre(new Vector3(x, y, z), new Vector3(0.8f, 1, 0.8f));

        Assert.Equal(isHidden, picture.Hides(box));
        Assert.Equal(isHidden, picture.Hides((box.Least, box.Greatest, box.Centre)));
    }

    [Fact]
    public void What_isnt_drawn_of_a_wall_hides_nothing()
    {
        Vector3[] wall = [new(-2, -2, 0), new(-2, 2, 0), new(2, 2, 0), new(2, -2, 0)], dented = [new(0, 4, 0), new(4, -4, 0), new(0, 2, 0), new(-4, -4, 0)];
        Bounds behind = Bounds.FromCentre(new Vector3(0, 0, 4), Vector3.One);

        Assert.True(Look(new Vector3(0, 0, -0.1f), wall).Hides(behind));
        Assert.False(Look(new Vector3(0, 0, -0.05f), wall).Hides(behind));   // so near that the eye is in it
        Assert.False(Look(new Vector3(0, 0, 5), wall, turn: 180).Hides(Bounds.FromCentre(new Vector3(0, 0, -4), Vector3.One)));   // its back
        Assert.False(Look(new Vector3(0, 0, -5), dented).Hides(Bounds.FromCentre(new Vector3(0, -0.5f, 2), new Vector3(0.2f))));
    }

    public void Dispose() => test.Dispose();

    WallPicture Look(Vector3 eye, Vector3[] wall, float turn = 0)
    {
        camera.Transform.SetPose(eye, Rotations.FromAngles(0, turn));
        var level = new LevelTriangles([new ModelMesh("Wall", wall, [0, 1, 2, 0, 2, 3])]);
        var all = new SeenTriangles(level.Count);
        for (int i = 0; i < level.Count; i++)
            all.Add(i);
        var picture = new WallPicture();
        picture.Draw(LargeFace.Find(level), all, camera, camera.View * camera.Projection(16 / 9f), PixelArea.Whole);
        return picture;
    }
}
