/*
 * Sends a gliding camera to a second place while it is still on its way to the first, and checks
 * that it starts from where it is.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Menu;
using Xunit;

namespace Quorvane.Zandrove.Tests.Menu;

public class GlidingCameraTests
{
    [Fact]
    public void Who_opens_a_place_on_the_way_to_another_is_led_there_without_a_jump()
    {
        using var test = new TestWorld();
        Camera camera = new SceneObject("Eyes").Add(new Camera());
        GlidingCamera eyes = camera.Owner.Add(new GlidingCamera());
        eyes.GlideTo(Vector3.Zero, Vector3.UnitZ, 40, jumps: true);
        eyes.GlideTo(new Vector3(10, 0, 0), Vector3.UnitX * 20, 60, jumps: false);
        test.Step(15);
        (Vector3 place, float angle) = (camera.Transform.Position, camera.FieldOfView);
        // Halfway, the place lies between 0 and 10 and the angle between 40 and 60; the margins
        // rule out both ends.
        Assert.InRange(place.X, 1, 9);
        Assert.InRange(angle, 42, 58);

        eyes.GlideTo(new Vector3(0, 5, 0), Vector3.UnitZ, 30, jumps: false);
        // No step has run since the new target was set, so nothing may have moved.
        Assert.Equal((place, angle), (camera.Transform.Position, camera.FieldOfView));
        test.Step(60);
        Assert.Equal((new Vector3(0, 5, 0), 30, true), (camera.Transform.Position, camera.FieldOfView, eyes.IsResting));
    }
}
