/*
 * Checks that a gun held before the eye looks the same wherever the eye stands. Two cameras share
 * the picture: the first leaves out the layer of the hand, the second draws only that layer, over
 * it. Gun and cameras hang on the eye and move with it, so the first picture, taken at the origin,
 * is the measure for all later ones.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

[Collection("Window")]
public sealed class OverlayCameraTests
{
    const int Width = 480, Height = 270, InHand = 8;

    /// <summary>The marks lie half a millimetre above the metal. Places are rounded far from the middle of a level, and parts of the marks sank into it.</summary>
    [Fact]
    public void Marks_on_a_gun_in_the_hand_stay_whole_anywhere_in_a_level()
    {
        using var window = new GameWindow("test", Width, Height, visible: false);
        using var test = new TestWorld();
        test.World.Drawing.Quality = new DrawingQuality { Antialiasing = 0 };
        SceneObject eye = new("eye");
        eye.Add(new Camera { Background = Color.White, LayerMask = ~(1 << InHand) });
        new SceneObject("hands", eye).Add(new Camera { Order = 1, Near = 0.02f, Far = 5, FieldOfView = 20, LayerMask = 1 << InHand });
        SceneObject gun = Quorvane.Engine.Assets.Load<Model>("models/weapons/P90.glb").Place("gun", eye, InHand);
        gun.Transform.SetLocalPose(new Vector3(0.06f, -0.08f, 0.7f), Rotations.FromAngles(new Vector3(0, -30, 0)));
        byte[] atMiddle = window.StepToPicture(test.World, 1 / 60f).Pixels;

        for (int i = 0; i < 30; i++)
        {
            // Spreads the eye over about 40 to each side, at fractions that are not exact in
            // binary. For i = 5 it stands at x = -35.3 and z = 25.3.
            eye.Transform.Position = new Vector3((i * 17 % 80) - 40.3f, 1.62f, (i * 29 % 80) - 39.7f);
            byte[] here = window.StepToPicture(test.World, 1 / 60f).Pixels;
            // Compares single bytes, four to a pixel; differences of up to 12 are ignored.
            int changed = here.Zip(atMiddle, static (a, b) => Math.Abs(a - b) > 12).Count(static differs => differs);
            Assert.True(changed < 400, $"{changed} parts of pixels are others at {eye.Transform.Position}.");
        }
    }
}
