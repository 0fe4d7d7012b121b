using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

[Collection("Window")]
public sealed class GhostTests
{
    /// <summary>Limbs and straps that lay over each other were scribble before the enemy at whom one aimed.</summary>
    [Fact]
    public void A_ghost_is_one_even_breath_of_colour()
    {
        using var window = new GameWindow("test", 320, 180, visible: false);
        using var test = new TestWorld();
        Camera camera = new SceneObject("eye").Add(new Camera { Background = Color.White });
        camera.Transform.SetPose(new Vector3(0, 1, -2.4f), Quaternion.Identity);
        SceneObject soldier = Quorvane.Engine.Assets.Load<Model>("models/characters/ct_trooper.glb").Place("soldier");
        soldier.GetBelow<SkinnedMeshRenderer>()!.Material = new Material { Shading = Shading.Ghost, Tint = new Color(0, 0, 255, 51) };
        byte[] seen = window.StepToPicture(test.World, 1 / 60f).Pixels;
        var colors = Enumerable.Range(0, seen.Length / 4).CountBy(i => (seen[i * 4], seen[(i * 4) + 1], seen[(i * 4) + 2])).ToDictionary();
        Assert.Equal([((byte)204, (byte)204, (byte)255), ((byte)255, (byte)255, (byte)255)], colors.Keys.Order().ToArray());
        Assert.True(colors[(204, 204, 255)] > 1000);
    }
}
