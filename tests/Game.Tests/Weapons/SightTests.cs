using System.Numerics;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Tools;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Weapons;

public sealed class SightTests
{
    /// <summary>When the guns were held farther away, the dot hung in the air beside the sight.</summary>
    [Fact]
    public void Who_aims_looks_through_the_middle_of_the_sight()
    {
        using var test = new TestWorld();
        test.World.Drawing.Resize(1280, 720);
        WeaponStage stage = new SceneObject("Stage").Add(new WeaponStage { Shown = new WeaponMoment { Weapon = WeaponId.M4, Action = "Aim" } });
        test.Step(60);

        Camera arms = test.World.FindComponents<Camera>().Single(camera => camera.LayerMask == 1 << Layers.FirstPerson);
        Vector3 sight = arms.WorldToViewport(stage.Weapon!.Owner.FindBelow("SightLens")!.Require<MeshRenderer>().Bounds.Centre);
        Assert.InRange(sight.X, 0.49f, 0.51f);
        Assert.InRange(sight.Y, 0.48f, 0.52f);
    }
}
