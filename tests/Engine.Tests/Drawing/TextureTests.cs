using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

public class TextureTests
{
    [Fact]
    public void A_picture_of_a_catalogue_is_read_beside_the_game_each_time_somebody_looks_at_it()
    {
        using var test = new TestWorld(new WorldOptions { RealTime = TimeProvider.System });
        Texture texture = Assets.Load<PictureSprite>("pictures/skins/AKRTiger.png").Texture;
        Assert.InRange(texture.Width, 100, 1000);
        for (int look = 0; look < 2; look++)
        {
            Assert.False(texture.PreparePixels());
            Assert.True(SpinWait.SpinUntil(
                () =>
                {
                    test.Step();
                    return texture.PreparePixels();
                },
                TimeSpan.FromSeconds(20)));
            Assert.Equal(texture.Width, texture.Picture.Width);
            texture.ForgetPixels();
        }
    }
}
