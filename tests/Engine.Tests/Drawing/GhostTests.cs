using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

[Collection("Window")]
public sealed class GhostTests
{
    /// <summary>Enemies behind a friend turned blue.</summary>
    [Fact]
    public void Only_a_line_is_left_of_a_ghost()
    {
        using var window = new GameWindow("test", 320, 180, visible: false);
        using var test = new TestWorld();
        Camera camera = new SceneObject("eye").Add(new Camera { Background = Color.White });
        camera.Transform.SetPose(new Vector3(0, 1, -2.4f), Quaternion.Identity);
        byte[] empty = Take();
        SceneObject soldier = Quorvane.Engine.Assets.Load<Model>("models/characters/ct_trooper.glb").Place("soldier");
        int solid = CountChanges();
        soldier.GetBelow<SkinnedMeshRenderer>()!.Material = new Material { Shading = Shading.Ghost, Tint = new Color(0, 0, 255) };
        Assert.InRange(CountChanges(), solid * 0.02, solid * 0.3);

        byte[] Take() => window.StepToPicture(test.World, 1 / 60f).Pixels;

        int CountChanges()
        {
            byte[] seen = Take();
            return Enumerable.Range(0, seen.Length / 4).Count(i => !seen.AsSpan(i * 4, 3).SequenceEqual(empty.AsSpan(i * 4, 3)));
        }
    }
}
