using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Menu;
using Xunit;

namespace Quorvane.Zandrove.Tests.Menu;

[Collection("Window")]
public class MenuBackdropTests
{
    const int Limit = 2000;

    /// <summary>
    /// Who opened their inventory right after the start waited for all of the world: its picture was still being read, and nothing hid what lay behind.
    /// </summary>
    [Fact]
    public void One_picture_hides_the_world_until_the_next_one_is_there()
    {
        byte[] world = [0xFF, 0, 0xFF, 0xFF];
        using var window = new GameWindow("test", 320, 180, visible: false);
        using var test = new TestWorld();
        test.World.Background.IsOnTheSpot = false;
        new SceneObject("Eyes").Add(new Camera { Background = Color.Hex(0xFF00FF) });
        MenuBackdrop backdrop = MenuBackdrop.Add();
        backdrop.Show("play");
        byte[] play = WaitForOther(world);
        backdrop.Show("inventory");
        Assert.NotEqual(world, WaitForOther(play));

        byte[] WaitForOther(byte[] pixel)
        {
            for (int frame = 0; frame < Limit; frame++)
            {
                byte[] seen = window.StepToPicture(test.World, 1 / 60f).Pixels[..4];
                if (!seen.SequenceEqual(pixel))
                    return seen;
            }

            throw new TimeoutException($"Nothing else has been seen in {Limit} frames.");
        }
    }
}
