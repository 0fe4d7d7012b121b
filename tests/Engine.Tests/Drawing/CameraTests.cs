/*
 * Checks the camera's ways between world, viewport and screen, in perspective and flat, and that
 * its frustum agrees with them. The TestWorld comes first in each test, as the scene objects name
 * no world themselves.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

public class CameraTests
{
    [Fact]
    public void Points_appear_where_they_are()
    {
        using var test = new TestWorld();
        test.World.Drawing.Resize(1600, 800);
        Camera camera = new SceneObject("eye").Add(new Camera { FieldOfView = 90 });
        camera.Transform.Position = new Vector3(1, 2, 3);
        camera.Transform.Rotation = Rotations.FromAngles(0, 90);   // looks along +x, so its right is −z

        // At 90 degrees, 10 units ahead, half the height (400 pixels) spans 10 units. So 10 to the
        // right gives x = 800 + 400, and 10 up gives y = 400 + 400. Z is the distance ahead,
        // negative behind the camera.
        AssertNear(new Vector3(800, 400, 10), camera.WorldToScreen(new Vector3(11, 2, 3)));
        AssertNear(new Vector3(1200, 400, 10), camera.WorldToScreen(new Vector3(11, 2, -7)));
        AssertNear(new Vector3(800, 800, 10), camera.WorldToScreen(new Vector3(11, 12, 3)));
        Assert.True(camera.WorldToScreen(new Vector3(-9, 2, 3)).Z < 0);

        var place = new Vector3(0.2f, 0.9f, 25);
        AssertNear(place, camera.WorldToViewport(camera.ViewportToWorld(place)));
        camera.FlatSize = 8;
        AssertNear(place, camera.WorldToViewport(camera.ViewportToWorld(place)));
    }

    [Fact]
    public void The_frustum_holds_what_the_picture_shows()
    {
        using var test = new TestWorld();
        Camera camera = new SceneObject("eye").Add(new Camera());
        Frustum frustum = camera.Frustum;
        var random = new WorldRandom(3);
        for (int i = 0; i < 1000; i++)
        {
            Vector3 point = random.InSphere() * 50;
            Vector3 seen = camera.WorldToViewport(point);
            bool isSeen = seen.X is > 0 and < 1 && seen.Y is > 0 and < 1 && seen.Z > camera.Near;
            // With the point as both corners, the box has no size, and Touches answers for that
            // point alone.
            Assert.Equal(isSeen, frustum.Touches(new Bounds(point, point)));
        }
    }

    /// <summary>
    /// Allows 0.01 up to a length of 100 and a ten-thousandth of the length beyond, about 0.13 for
    /// (1200, 400, 10).
    /// </summary>
    static void AssertNear(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 0.01f * Math.Max(1, expected.Length() / 100), $"{actual}, not {expected}");
}
