/*
 * Checks how dark the spot under a foot is at several heights, and where it lies, by reading the
 * vertices that the shadow writes to a SpriteList.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

public sealed class ContactShadowTests
{
    /// <summary>With one soft spot under both, runners seemed to slide over the ground.</summary>
    [Theory]
    [InlineData(0.08f, 170)]
    [InlineData(0.23f, 85)]
    [InlineData(0.5f, 0)]
    [InlineData(-0.5f, 0)]   // over an edge
    public void A_foot_darkens_the_ground_where_it_touches_it(float height, int alpha)
    {
        using var test = new TestWorld();
        var soldier = new SceneObject("Soldier");
        Transform foot = new SceneObject("Foot", soldier).Transform;
        foot.SetPose(new Vector3(0.2f, height, 1), Rotations.FromAngles(90, 0));   // toes ahead
        ContactShadow shadow = soldier.Add(new ContactShadow { Contacts = [new GroundContact(foot, Ahead: 0.1f, Thickness: 0.08f, Width: 0.2f, Length: 0.4f)] });
        var list = new SpriteList();
        shadow.Write(list, new Texture(new Picture(1, 1)));

        // The first six vertices are not the foot's. If none follow, the foot leaves no spot,
        // which counts as alpha 0.
        SpriteVertex[] spot = list.Vertices[6..list.Count];
        Assert.Equal(alpha, spot.Length == 0 ? 0 : (int)(spot[0].Color >> 24), 2.0);
        // The foot stands at x = 0.2, z = 1. Its width of 0.2 reaches from 0.1 to 0.3; Ahead moves
        // the middle to z = 1.1, and the length of 0.4 reaches from 0.9 to 1.3.
        if (alpha > 0)
            Assert.Equal((new Vector2(0.1f, 0.9f), new Vector2(0.3f, 1.3f)),
                (Corner(spot.Min(v => v.Position.X), spot.Min(v => v.Position.Z)), Corner(spot.Max(v => v.Position.X), spot.Max(v => v.Position.Z))));

        static Vector2 Corner(float x, float z) => new(MathF.Round(x, 3), MathF.Round(z, 3));
    }
}
