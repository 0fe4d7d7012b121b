/*
 * Checks how bodies with the glass shading look once their tint has lost its alpha. Both tests
 * draw the same scene twice in a hidden window, change one thing in between, and compare the bytes
 * of the two pictures. The first picture is the measure for the second, so it has to be taken
 * before the change.
 */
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
        // Stands between the eye at -4 and the first soldier at 0. If it still wrote its depth,
        // the one behind would lose pixels.
        Place("gone", -2, new Color(255, 255, 255, 0));

        // Two empty pictures would be equal as well; this proves that the half gone soldier was
        // drawn at all.
        Assert.Contains(alone, static part => part < 200);
        Assert.Equal(alone, window.StepToPicture(test.World, 1 / 60f).Pixels);

        static void Place(string name, float ahead, Color tint)
        {
            SceneObject soldier = Quorvane.Engine.Assets.Load<Model>("models/characters/ct_trooper.glb").Place(name);
            soldier.Transform.Position = new Vector3(0, 0, ahead);
            soldier.GetBelow<SkinnedMeshRenderer>()!.Material = new Material { Shading = Shading.Glass, Tint = tint };
        }
    }

    /// <summary>A friend before one's eyes was a grey ghost, smeared over whoever stood behind them.</summary>
    [Fact]
    public void Of_somebody_who_has_faded_away_only_their_line_is_left()
    {
        using var window = new GameWindow("test", Width, Height, visible: false);
        using var test = new TestWorld();
        // Smoothed edges would mix body and background, and the count below needs each pixel to be
        // one or the other.
        test.World.Drawing.Quality = new DrawingQuality { Antialiasing = 0 };
        Camera camera = new SceneObject("eye").Add(new Camera { Background = Color.White });
        camera.Transform.SetPose(new Vector3(0, 1, -2.5f), Quaternion.Identity);
        SkinnedMeshRenderer body = Quorvane.Engine.Assets.Load<Model>("models/characters/ct_trooper.glb").Place("soldier").GetBelow<SkinnedMeshRenderer>()!;
        byte[] solid = window.StepToPicture(test.World, 1 / 60f).Pixels;
        body.Material = new Material { Shading = Shading.Glass, Tint = new Color(255, 255, 255, 0) };
        body.Outline = new Outline(new Color(0, 0, 255), 2);
        byte[] gone = window.StepToPicture(test.World, 1 / 60f).Pixels;

        int inside = 0, left = 0, line = 0;
        for (int i = 0; i < solid.Length; i += 4)
        {
            // Red alone is enough: the background has 255 of it, the blue line none. Pixels of the
            // line that fall within the old shape therefore count as left, which the tenth allowed
            // below has to cover.
            bool isDrawn = gone[i] != 255;
            inside += solid[i] != 255 ? 1 : 0;
            left += solid[i] != 255 && isDrawn ? 1 : 0;
            line += solid[i] == 255 && isDrawn ? 1 : 0;
        }

        Assert.True(line > 200, $"The line has {line} pixels.");
        Assert.True(left < inside * 0.1f, $"Of {inside} pixels, {left} still show something.");
    }
}
