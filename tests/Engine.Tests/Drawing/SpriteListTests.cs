/*
 * Fills a list with triangles in layers and checks the order in which they come out. Each triangle
 * carries its distance as Z, so the vertices themselves tell the order.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

public class SpriteListTests
{
    /// <summary>Smoke before a fire must cover it, whichever of them came first.</summary>
    [Fact]
    public void What_lets_light_through_is_drawn_from_far_to_near()
    {
        var smoke = new Texture(new Picture(1, 1));
        var fire = new Texture(new Picture(1, 1));
        var list = new SpriteList();
        list.Begin(smoke, SpriteBlend.Stain);
        // Added before the layers begin, so it stays at the front and isn't sorted among them.
        Add(99);
        list.BeginLayers();
        foreach (var (texture, distance) in new[] { (smoke, 2), (smoke, 9), (fire, 5), (fire, 1) })
        {
            list.Begin(texture, SpriteBlend.Cover);
            list.BeginLayer(distance);
            Add(distance);
        }

        list.EndLayers();
        list.End();

        Assert.Equal([99, 9, 5, 2, 1], list.Vertices[..list.Count].Where((_, i) => i % 3 == 0).Select(v => v.Position.Z));
        // From far to near, smoke and fire take turns, so no two layers can share a run. The first
        // two runs are both smoke, but one is Stain and the other Cover.
        Assert.Equal([(smoke, 0), (smoke, 3), (fire, 6), (smoke, 9), (fire, 12)], list.Runs.ToArray().Select(r => (r.Texture, r.First)));
        Assert.All(list.Runs.ToArray(), run => Assert.Equal(3, run.Count));

        void Add(float z) => list.Triangle(new Vector3(0, 0, z), new Vector3(1, 0, z), new Vector3(0, 1, z), 0);
    }
}
