/*
 * Checks what Brushwork.PaintOver does to the bytes of a picture, which it changes in place. The
 * pictures are plain before, so whatever differs afterwards comes from the strokes.
 */
using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

public class BrushworkTests
{
    [Fact]
    public void Strokes_stand_out_from_a_wall_and_leave_its_light_as_bright_as_it_was()
    {
        const byte light = 160;
        var wall = new Picture(512, 512);
        wall.Pixels.AsSpan().Fill(light);
        Brushwork.PaintOver(wall);
        for (int channel = 0; channel < 4; channel++)
        {
            byte[] values = [.. wall.Pixels.Where((_, i) => i % 4 == channel)];
            // For 160, the average has to stay between 156.8 and 163.2, while the brightest and
            // darkest values lie 16 to 72 apart.
            Assert.InRange(values.Average(v => v), light * 0.98, light * 1.02);
            Assert.InRange(values.Max() - values.Min(), light * 0.1, light * 0.45);
        }
    }

    [Fact]
    public void Rooms_that_lamps_light_are_calmer_than_streets_in_the_shade()
    {
        // Both walls have the same sum of colours and the same green, which is what is measured,
        // so only red against blue can make the difference.
        Assert.True(SpreadUnder(red: 150, blue: 110) < 0.6 * SpreadUnder(red: 110, blue: 150));

        static int SpreadUnder(byte red, byte blue)
        {
            var wall = new Picture(512, 512);
            for (int i = 0; i < wall.Pixels.Length; i += 4)
                (wall.Pixels[i], wall.Pixels[i + 1], wall.Pixels[i + 2]) = (red, 130, blue);
            Brushwork.PaintOver(wall);
            byte[] green = [.. wall.Pixels.Where((_, i) => i % 4 == 1)];
            return green.Max() - green.Min();
        }
    }

    [Fact]
    public void Darkness_stays_dark()
    {
        var cellar = new Picture(64, 64);
        // Strokes that added a fixed amount of light would show here.
        Brushwork.PaintOver(cellar);
        Assert.All(cellar.Pixels, v => Assert.Equal(0, v));
    }
}
