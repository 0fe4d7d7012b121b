using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

[Collection("Window")]
public sealed class GhostTests
{
    const int Width = 320, Height = 180;

    /// <summary>Colour inside of it was a stain on the enemy at whom one aimed, and lines round limbs and straps were scribble.</summary>
    /// <param name="away">From the eye, in metres. Nearer than a body and its weapon are thick, nothing is left for its depth.</param>
    [Theory]
    [InlineData(2.4f)]
    [InlineData(1.4f)]
    public void A_ghost_is_a_line_around_the_whole_body_and_its_weapon(float away)
    {
        using var window = new GameWindow("test", Width, Height, visible: false);
        using var test = new TestWorld();
        Camera camera = new SceneObject("eye").Add(new Camera { Background = Color.White });
        camera.Transform.SetPose(new Vector3(0, 1, -away), Quaternion.Identity);
        SceneObject soldier = Quorvane.Engine.Assets.Load<Model>("models/characters/ct_trooper.glb").Place("soldier");
        SceneObject gun = Quorvane.Engine.Assets.Load<Model>("models/characters/ct_trooper.glb").Place("held before the chest");
        gun.Transform.SetPose(new Vector3(0.1f, 0.9f, -0.6f), Quaternion.CreateFromAxisAngle(Vector3.UnitX, 1.2f));
        gun.Transform.LocalScale = new Vector3(0.4f);

        bool[] body = Draw(new Material { Shading = Shading.Unlit, Tint = new Color(0, 0, 0) });
        bool[] line = Draw(new Material { Shading = Shading.Ghost, Tint = new Color(0, 0, 255) });

        Assert.True(body.Count(static isDark => isDark) > 1000);
        for (int i = 0; i < body.Length; i++)
        {
            if (line[i])
                Assert.True(IsNear(body, i, 2, isDark: false), $"There is a line inside the body, at {i % Width}, {i / Width}.");
            if (body[i] && IsNear(body, i, 1, isDark: false))
                Assert.True(IsNear(line, i, 2, isDark: true), $"The line has a gap at {i % Width}, {i / Width}.");
        }

        bool[] Draw(Material material)
        {
            foreach (SceneObject thing in (SceneObject[])[soldier, gun])
                thing.GetBelow<SkinnedMeshRenderer>()!.Material = material;
            byte[] seen = window.StepToPicture(test.World, 1 / 60f).Pixels;
            return [.. Enumerable.Range(0, seen.Length / 4).Select(i => seen[i * 4] < 200)];
        }
    }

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

    /// <summary>Whether a pixel, or one so near to it, is dark or light. What lies outside the picture is as the pixel itself.</summary>
    static bool IsNear(bool[] picture, int pixel, int distance, bool isDark)
    {
        for (int y = -distance; y <= distance; y++)
        {
            for (int x = -distance; x <= distance; x++)
            {
                int column = (pixel % Width) + x, row = (pixel / Width) + y;
                if (column is >= 0 and < Width && row is >= 0 and < Height && picture[(row * Width) + column] == isDark)
                    return true;
            }
        }

        return false;
    }
}
