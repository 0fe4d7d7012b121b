using Quorvane.Zandrove.Player;
using Xunit;

namespace Quorvane.Zandrove.Tests.Player.Hits;

public sealed class ArmorRuleTests
{
    [Theory]
    [InlineData(BoneId.Spine2, 30, 77.5f, 100, false, 24, 94)]
    [InlineData(BoneId.LeftCalf, 30, 77.5f, 100, true, 30, 100)]
    [InlineData(BoneId.Head, 30, 77.5f, 100, false, 30, 100)]
    [InlineData(BoneId.Neck, 30, 77.5f, 100, true, 24, 94)]
    [InlineData(BoneId.RightHand, 40, 50, 5, false, 35, 0)]
    [InlineData(BoneId.Hip, 40, 50, 0, true, 40, 0)]
    public void Armor_takes_its_share_where_it_is_worn(BoneId bone, int damage, float penetration, int armor, bool hasHelmet, int health, int left) =>
        Assert.Equal(new ArmorRule(health, left), ArmorRule.Apply([Hit(bone, damage, penetration)], armor, hasHelmet));

    [Fact]
    public void Each_pellet_wears_the_armor_for_all_before_it() =>
        Assert.Equal(new ArmorRule(8, 88), ArmorRule.Apply([Hit(BoneId.Spine2, 10, 50), Hit(BoneId.Spine2, 10, 50)], 100, false));

    static HitboxHit Hit(BoneId bone, int damage, float penetration) => new(default, default, 10, damage, penetration, bone, false);
}
