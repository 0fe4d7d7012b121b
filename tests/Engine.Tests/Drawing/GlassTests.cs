using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

[Collection("Window")]
public sealed class GlassTests
{
    const int Width = 320, Height = 180;

    /// <summary>A friend who had faded away before one's eyes left a hole in the next one, who had only begun to.</summary>
    [Fact]
    public void Whoever_has_faded_away_hides_nobody_behind_them()
    {
        using var window = new GameWindow("test", Width, Height, visible: false);
        using var test = new TestWorld();
        Camera camera = new SceneObject("eye").Add(new Camera { Background = Color.White });
        camera.Transform.SetPose(new Vector3(0, 1, -4), Quaternion.Identity);
        Place("half gone", 0, new Color(255, 255, 255, 128));
        byte[] alone = window.StepToPicture(test.World, 1 / 60f).Pixels;
        Place("gone", -2, new Color(255, 255, 255, 0));

        Assert.Contains(alone, static part => part < 200);
        Assert.Equal(alone, window.StepToPicture(test.World, 1 / 60f).Pixels);

        static void Place(string name, float ahead, Color tint)
        {
            SceneObject soldier = Quorvane.Engine.Assets.Load<Model>("models/characters/ct_trooper.glb").Place(name);
            soldier.Transform.Position = new Vector3(0, 0, ahead);
            soldier.GetBelow<SkinnedMeshRenderer>()!.Material = new Material { Shading = Shading.Glass, Tint = tint };
        }
    }
}
