using Xunit;

namespace Quorvane.Engine.Tests;

public sealed class PictureMixTests
{
    /// <summary>Many pixels are mixed at once, and the last few one by one.</summary>
    [Fact]
    public void A_mixed_picture_has_half_of_both_in_every_pixel()
    {
        var first = new Picture(7, 7);
        var second = new Picture(7, 7);
        Array.Fill<byte>(first.Pixels, 250);
        Array.Fill<byte>(second.Pixels, 100);
        first.Mix(second);
        Assert.All(first.Pixels, static value => Assert.Equal(175, value));
        Assert.Equal(100, second.Pixels[0]);
    }
}
