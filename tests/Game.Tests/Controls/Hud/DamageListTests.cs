using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Look;
using Xunit;

namespace Quorvane.Zandrove.Tests.Controls.Hud;

public sealed class DamageListTests
{
    /// <summary>Of three attackers one read "Player…" three times and no number, or "Player 9 2", and the killer came last.</summary>
    [Theory]
    [InlineData("Player 2", "Player 6", "Player 8")]
    [InlineData("MMMMMMMMMMMMMMMM", "Al", "Wolfgang_the_3rd")]
    public void Each_attackers_number_stands_apart_from_their_name_and_the_killer_first(params string[] attackers)
    {
        using var test = new TestWorld();
        DamageList list = DamageList.Add(new SceneObject("Screen").With(new Canvas()), Rectangle.At(Corner.Bottom, 0, 0, 268, 128));
        list.ShowDamage(attackers[0], 100, 0, Colors.Tr);
        list.TellOthers([(attackers[1], 43), (attackers[2], 9)]);
        test.Step();

        Text[] numbers = Find("Number"), names = Find("Name");
        Assert.Equal(["100", "43", "9"], numbers.Select(static number => number.Value));
        Assert.Equal(attackers, names.Select(static name => name.Value));
        for (int i = 0; i < attackers.Length; i++)
        {
            Assert.True(numbers[i].NaturalWidth <= numbers[i].Rectangle.Width, $"{numbers[i].Value} is cut.");
            float gap = LeftOf(names[i]) - LeftOf(numbers[i]) - numbers[i].Rectangle.Width;
            Assert.True(gap >= 8, $"\"{numbers[i].Value}{names[i].Value}\" is read as one, {gap} apart.");
        }

        Text[] Find(string part) => [.. list.Owner.GetAllBelow<Text>().Where(text => text.Owner.Name == part)];

        static float LeftOf(Text text) => text.Rectangle.ToScreen(new(text.Rectangle.Area.X, 0)).X;
    }

    /// <summary>"Damage given 0" was read as never having hit anybody.</summary>
    [Theory]
    [InlineData(0, "")]
    [InlineData(27, "You did 27 to Howl")]
    public void What_the_killer_got_names_them(int given, string told)
    {
        using var test = new TestWorld();
        DamageList list = DamageList.Add(new SceneObject("Screen").With(new Canvas()), Rectangle.At(Corner.Bottom, 0, 0, 268, 128));
        list.ShowDamage("Howl", 100, given, Colors.Tr);
        Assert.Equal(told, list.Owner.FindBelow("Given")!.Require<Text>().Value);
    }

    /// <summary>"Damage to you: 6 Stripes" stood there alone, and somebody else had done 94.</summary>
    [Fact]
    public void Half_a_card_tells_the_killers_damage_only_if_nobody_helped()
    {
        using var test = new TestWorld();
        DamageList list = DamageList.Add(new SceneObject("Screen").With(new Canvas()), Rectangle.At(Corner.Bottom, 0, 0, 268, 128));
        list.ShowDamage("Stripes", 6, 0, Colors.Tr);
        list.ShowAll(false);
        Assert.True(list.Owner.Active, "Nobody else hurt the player: the number says it all.");
        list.TellOthers([("Mittens", 94)]);
        Assert.False(list.Owner.Active, "The killer's 6 alone explain no death.");
        list.ShowAll(true);
        Assert.True(list.Owner.Active, "The whole card tells of everybody.");
    }
}
