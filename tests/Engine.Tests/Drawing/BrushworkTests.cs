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
            Assert.InRange(values.Average(v => v), light * 0.98, light * 1.02);
            Assert.InRange(values.Max() - values.Min(), light * 0.1, light * 0.45);
        }
    }

    [Fact]
    public void Darkness_stays_dark()
    {
        var cellar = new Picture(64, 64);
        Brushwork.PaintOver(cellar);
        Assert.All(cellar.Pixels, v => Assert.Equal(0, v));
    }
}
