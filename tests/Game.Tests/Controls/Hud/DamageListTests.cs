using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Xunit;

namespace Quorvane.Zandrove.Tests.Controls.Hud;

public sealed class DamageListTests
{
    /// <summary>
    /// "5 + 40 Clover" explained no death: somebody else had done 55. Whoever died must find their whole health again, and in how many hits the killer took their
    /// part: "51" alone was read as one shot.
    /// </summary>
    [Theory]
    [InlineData("Puddle 100", "Puddle 100", 0)]
    [InlineData("Puddle 5, Clover 40, Wolfgang_the_3rd 55", "Puddle 5, Clover 40, Wolfgang_the_3rd 55", 73)]
    [InlineData("Puddle 5, Clover 40, Rusty 30, Howl 25", "Puddle 5, Clover 40, Rusty 30, Howl 25", 0)]
    [InlineData("Puddle 5, Clover 40, Rusty 30, Howl 20, Honey 5", "Puddle 5, Clover 40, Rusty 30, +2 25", 12)]
    public void The_shares_of_all_who_took_part_in_a_kill_are_told_and_add_up(string players, string told, int given)
    {
        using var test = new TestWorld();
        SceneObject card = new SceneObject("Screen").With(new Canvas()).AddElement("Card", Rectangle.At(Corner.Bottom, 0, 0, 0, 80));
        DamageList list = DamageList.Add(card, Rectangle.Fill());
        list.ShowDamage([.. players.Split(", ").Select(static player => player.Split(' ')).Select(static part => (part[0], int.Parse(part[1])))], 2, given, Colors.Tr);
        card.Get<Rectangle>()!.Width = list.Width;
        test.Step();

        SceneObject[] parts = [.. list.Owner.Children.ToArray().Where(static child => child.ActiveInHierarchy)];
        Text[] numbers = [.. parts.Where(static part => part.Name == "Taken").Select(static part => part.Require<Text>())];
        Text[] names = [.. parts.Where(static part => part.Name == "Name").Select(static part => part.Require<Text>())];
        Assert.Equal(told, string.Join(", ", names.Zip(numbers, static (name, number) => $"{name.Value} {number.Value}")));

        // Nothing lies on the next share or beyond the card, and numbers are whole.
        Assert.All(numbers, static number => Assert.True(number.NaturalWidth <= number.Rectangle.Width, $"{number.Value} is cut."));
        Text hits = list.Owner.FindBelow("Hits")!.Require<Text>();
        Assert.Equal("in 2 hits", hits.Value);
        Assert.True(hits.Rectangle.Position.X >= numbers[0].Rectangle.Position.X + numbers[0].NaturalWidth, "The hits lie on the killer's number.");
        Assert.All(numbers.Skip(1), number => Assert.True(number.Rectangle.Position.X >= hits.Rectangle.Position.X + hits.NaturalWidth, "The hits lie on the next number."));
        float end = list.Width - (given > 0 ? list.Owner.FindBelow("By you")!.Get<Rectangle>()!.Width : 0);
        Assert.True(names[^1].Rectangle.Position.X + names[^1].Rectangle.Width <= end, "The last name lies beyond its place.");

        // Nobody reads a zero as anything but a reproach.
        Text own = list.Owner.FindBelow("Given")!.Require<Text>();
        Assert.Equal((given > 0, $"{given}"), (own.Owner.ActiveInHierarchy, own.Value));
    }
}
