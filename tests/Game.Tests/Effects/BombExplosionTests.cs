/*
 * Plays the bomb's explosion effect 5, 25 and 60 metres in front of a camera and compares how
 * strongly the view shakes and flashes. Each distance gets its own world, so nothing left from one
 * blast adds to the next.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Effects;
using Xunit;

namespace Quorvane.Zandrove.Tests.Effects;

public sealed class BombExplosionTests
{
    /// <summary>At the other end of the town it shook as if one stood beside it, and its flash hid the fire.</summary>
    [Fact]
    public void It_is_felt_everywhere_and_less_from_afar()
    {
        (float Shake, float Flash)[] felt = [.. new[] { 5f, 25, 60 }.Select(FeltFrom)];
        Assert.True(felt[0].Shake > felt[1].Shake * 1.2f && felt[1].Shake > felt[2].Shake * 1.2f && felt[2].Shake > 1, string.Join(", ", felt));
        Assert.True(felt[0].Flash > felt[1].Flash && felt[1].Flash > felt[2].Flash && felt[2].Flash > 0, string.Join(", ", felt));

        static (float Shake, float Flash) FeltFrom(float metres)
        {
            using var test = new TestWorld();
            var grading = new ColorGrading();
            Camera eyes = new SceneObject("Eyes").Add(new Camera { Grading = grading });
            eyes.Owner.Add(new BombExplosionEffect()).Play(new Vector3(0, 0, metres));
            float flash = 0, shake = 0;
            for (int frame = 0; frame < 60; frame++)
            {
                test.Step();
                flash = Math.Max(flash, grading.Blend);
                // Shake is the peak angle in degrees between the view and the Z axis along which
                // the bomb lies. The clamp matters because rounding can lift Z just above 1, where
                // Acos gives NaN.
                shake = Math.Max(shake, float.RadiansToDegrees(MathF.Acos(Math.Clamp(eyes.Transform.Forward.Z, -1, 1))));
            }

            return (shake, flash);
        }
    }
}
