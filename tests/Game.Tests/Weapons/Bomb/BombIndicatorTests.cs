using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Weapons.Bomb;

[Collection("Window")]
public class BombIndicatorTests
{
    /// <summary>More than three red flashes a second on a tenth of the view can make people ill. Whoever defuses has the lamp before them.</summary>
    [Fact]
    public void The_lamp_of_a_bomb_that_is_about_to_go_off_makes_no_room_flicker()
    {
        const int width = 96, height = 54, framesASecond = 30, step = 20;
        using var window = new GameWindow("test", width, height, visible: false);
        using var world = new World();
        using World.Scope scope = world.Enter();
        LevelObjects.Build("observatory");
        var floor = new Vector3(-3, 0, 4);   // under the dome, out of the sun
        Transform eyes = new SceneObject("Eyes").Add(new Camera()).Transform;
        eyes.Position = floor + new Vector3(0, 1.6f, -2);
        eyes.LookAt(floor);
        BombIndicator lamp = new SceneObject("Bomb").Add(new BombIndicator());
        lamp.Transform.Position = floor;

        var bomb = (BombParameters)WeaponResources.LoadParameters(WeaponId.Bomb);
        float[] fast = [.. bomb.BeepSteps.Select(static beep => beep.Interval).Where(static interval => interval < 1 / 3f)];
        Assert.NotEmpty(fast);
        foreach (float interval in fast)
        {
            lamp.Play(interval, brightness: 4, loops: true);
            window.StepToPicture(world, 1f / framesASecond);
            Picture[] second = [.. Enumerable.Range(0, framesASecond).Select(_ => window.StepToPicture(world, 1f / framesASecond))];
            int flickering = Enumerable.Range(0, width * height).Count(pixel => CountFlashes([.. second.Select(picture => picture.Pixels[pixel * 4])]) > 3);
            Assert.True(flickering < width * height / 10, $"{flickering * 100 / (width * height)} % of the view flicker when the lamp flashes every {interval} s.");
        }

        static int CountFlashes(byte[] reds)
        {
            int turning = reds[0], flashes = 0;
            bool isRising = false;
            foreach (int now in reds)
            {
                if (isRising ? now > turning : now < turning)
                    turning = now;
                else if (Math.Abs(now - turning) > step)
                    (turning, isRising, flashes) = (now, !isRising, isRising ? flashes : flashes + 1);
            }

            return flashes;
        }
    }
}
