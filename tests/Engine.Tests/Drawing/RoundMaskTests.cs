/*
 * Draws a half-clear white picture through a round mask and checks the pixels by their distance
 * from the middle. Inside the circle they must have half the brightness of white, outside they
 * must be black. Within one pixel of the rim, on either side, nothing is asked.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

[Collection("Window")]
public class RoundMaskTests
{
    const int Side = 200;

    /// <summary>Middle and rim are drawn by different programs. Where they overlapped or left a gap, one would see a line in half-clear pictures.</summary>
    [Fact]
    public void A_picture_in_a_round_mask_has_no_seams_and_ends_at_the_circle()
    {
        using var window = new GameWindow("test", Side, Side, visible: false);
        using var test = new TestWorld();
        SceneObject canvas = new SceneObject("Canvas").With(new Canvas { ReferenceSize = new Vector2(Side) });
        SceneObject mask = new SceneObject("Mask", canvas).With(Rectangle.Fill()).With(new Mask { Radius = Side });
        var picture = new Picture(1, 1, [255, 255, 255, 255]);
        new SceneObject("Picture", mask).With(Rectangle.Fill()).Add(new RawImage { Texture = new Texture(picture), Color = Color.White.WithAlpha(0.5f) });

        byte[] pixels = window.StepToPicture(test.World, 1f / 60).Pixels;
        for (int y = 0; y < Side; y++)
        {
            for (int x = 0; x < Side; x++)
            {
                // Measured from the middle of the pixel, and negative inside: the pixel at 0, 0 is
                // 140.7 away from the centre, so 40.7 beyond the circle.
                float beyond = Vector2.Distance(new Vector2(x + 0.5f, y + 0.5f), new Vector2(Side / 2f)) - (Side / 2f);
                byte shade = pixels[((y * Side) + x) * 4];
                // Half of 255 is 127.5, which may be rounded either way. A pixel drawn twice would
                // come to about 191, one in a gap to 0.
                if (beyond < -1)
                    Assert.True(shade is 127 or 128, $"{shade} at {x}, {y}");
                else if (beyond > 1)
                    Assert.True(shade == 0, $"{shade} at {x}, {y}");
            }
        }
    }
}
