using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

public class SkinnedMeshTests
{
    /// <summary>Finds bones that were mirrored differently from the mesh, or numbered in another order.</summary>
    [Fact]
    public void Bones_at_rest_leave_a_character_as_it_was_modelled()
    {
        using var test = new TestWorld();
        SceneObject soldier = Quorvane.Engine.Assets.Load<Model>("models/characters/ct_trooper.glb").Place("soldier");
        soldier.Transform.Position = new Vector3(5, 0, 0);
        SkinnedMeshRenderer body = soldier.GetBelow<SkinnedMeshRenderer>()!;

        Vector3[] bent = body.BendPositions();
        float farthest = bent.Zip(body.Mesh!.Positions, (now, then) => Vector3.Distance(now, then + new Vector3(5, 0, 0))).Max();
        Assert.InRange(farthest, 0, 0.002f);

        // The right hand is on the right of somebody who looks forward.
        Assert.True(soldier.FindBelow("RightHand")!.Transform.Position.X > 5.1f);
    }

    /// <summary>Otherwise a helmet vanishes when its owner ducks out of the picture.</summary>
    [Fact]
    public void A_character_is_drawn_as_long_as_any_part_of_it_is_in_sight()
    {
        using var test = new TestWorld();
        foreach (string name in new[] { "ct_trooper", "ct_sapper", "ct_scout", "ct_medic", "ct_gunner", "tr_nomad", "tr_drifter", "tr_raider", "tr_courier", "tr_smith" })
        {
            SkinnedMeshRenderer body = Quorvane.Engine.Assets.Load<Model>($"models/characters/{name}.glb").Place(name).GetBelow<SkinnedMeshRenderer>()!;
            Bounds bounds = body.Bounds;
            Assert.All(body.BendPositions(), corner => Assert.True(bounds.Contains(corner), $"{name}: {corner} is outside of {bounds}"));
        }
    }
}
