using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Look;
using Xunit;

namespace Quorvane.Zandrove.Tests.Controls.Hud;

public sealed class DamageListTests
{
    /// <summary>"Damage to you: 6 Stripes" explained no death: somebody else had done 94. And of long names, the numbers were cut.</summary>
    [Theory]
    [InlineData("Mittens", 0)]
    [InlineData("Wolfgang_the_3rd", 73)]
    public void The_killers_damage_the_worst_helpers_and_ones_own_are_told_whatever_they_are_called(string helper, int given)
    {
        using var test = new TestWorld();
        DamageList list = DamageList.Add(new SceneObject("Screen").With(new Canvas()), Rectangle.At(Corner.Bottom, 0, 0, 304, 80));
        list.ShowDamage(100, given, Colors.Tr);
        list.TellOthers([(helper, 94), ("Howl", 2)]);
        test.Step();

        Text taken = Find("Taken"), others = Find("Others"), own = Find("Given");
        Assert.Equal(("100", $"+ 94 {helper}"), (taken.Value, others.Value));
        Assert.True(taken.NaturalWidth <= taken.Rectangle.Width, "The killer's number is cut.");
        Assert.True(others.Rectangle.Width > 70, $"Of the helper, {others.Rectangle.Width} units are left.");

        // Nobody reads a zero as anything but a reproach.
        Assert.Equal((given > 0, $"{given}"), (own.Owner.ActiveInHierarchy, own.Value));

        Text Find(string part) => list.Owner.FindBelow(part)!.Require<Text>();
    }
}
