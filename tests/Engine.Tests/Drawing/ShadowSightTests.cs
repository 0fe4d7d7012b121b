/*
 * Compares a ShadowSight that is kept from step to step with a new one that looks once at the same
 * scene. In each step eye and soldier jump to random places, and the kept one has three frames to
 * catch up. Only its third answer counts.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

public sealed class ShadowSightTests
{
    /// <summary>Whoever comes round a corner has their shadow with the third frame, and nobody keeps one behind a wall.</summary>
    [Fact]
    public void After_three_frames_of_a_few_looks_each_one_knows_as_much_as_after_all()
    {
        BakedLevel square = BakedLevel.Read(AssetFolder.PathOf("levels/square/level.json"));
        var random = new WorldRandom(1);
        Vector3 fall = new(1.5f, -4, 1);
        var walker = new ShadowSight();
        int seen = 0, steps = 200;
        for (int step = 0; step < steps; step++)
        {
            Vector3 eye = Place(), foot = Place() - new Vector3(0, 0.7f, 0);
            // The centre lies at 1.6 - 0.7 = 0.9, half the height of the box, so the soldier
            // stands at height 0.
            Bounds soldier = Bounds.FromCentre(foot, new Vector3(0.8f, 1.8f, 0.8f));
            bool hasShadow = false;
            for (int frame = 0; frame < 3; frame++)
                hasShadow = walker.Look((step * 3) + frame, square, eye, soldier, fall);
            Assert.Equal(new ShadowSight().Look(0, square, eye, soldier, fall), hasShadow);
            seen += hasShadow ? 1 : 0;
        }

        // From 10 to 190 of the 200 must have a shadow, or a constant answer could pass.
        Assert.InRange(seen, steps / 20, steps * 19 / 20);

        Vector3 Place() => new(random.Range(-18, 18), 1.6f, random.Range(-18, 18));
    }
}
