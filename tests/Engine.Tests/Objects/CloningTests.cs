/*
 * Clones an inactive template whose component refers to a child, to that child's component through
 * a list, and to an object outside, then checks where each reference of the copy leads.
 */
using Xunit;

namespace Quorvane.Engine.Tests.Objects;

public class CloningTests
{
    [Fact]
    public void References_inside_a_template_point_to_the_copy_and_those_outside_stay()
    {
        using var test = new TestWorld();
        var outside = new SceneObject("outside");
        // Inactive, so OnCreated hasn't run on the template's components when they are copied.
        var template = new SceneObject("lamp", active: false) { Layer = 3 };
        var bulb = new SceneObject("bulb", template);
        var settings = bulb.Add(new Settings { Power = 40 });
        template.Add(new Settings { Power = 5, Target = bulb, Friends = [settings], World = outside });

        SceneObject copy = template.Clone(active: true);

        var copied = copy.Require<Settings>();
        Assert.Equal(("lamp", 3, 5), (copy.Name, copy.Layer, copied.Power));
        Assert.Same(copy.Children[0], copied.Target);
        Assert.Same(copy.Children[0].Get<Settings>(), copied.Friends[0]);
        Assert.Same(outside, copied.World);
        Assert.Equal((true, 0), (copied.SawTarget, copied.Runtime));
        Assert.False(template.Active);
    }

    sealed class Settings : Component
    {
        public int Power { get; init; }

        public SceneObject? Target { get; set; }

        public new SceneObject? World { get; set; }

        public List<Settings> Friends { get; init; } = [];

        public bool SawTarget { get; private set; }

        [NotCloned]
        public int Runtime { get; set; } = 0;

        public override void OnCreated()
        {
            Runtime = 0;
            // True if there is no Target or it already has its Settings when OnCreated runs; a
            // half-built copy would leave it false.
            SawTarget = Target == null || Target.Get<Settings>() != null;
        }
    }
}
