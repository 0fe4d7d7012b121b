/*
 * Feeds a list of players and damage to a DamageList and reads the result back from the scene
 * after one frame. The names and numbers of the active shares must give the told string, and then
 * their places are measured. The card begins with no width and takes the list's, which is read
 * after ShowDamage and before the step.
 */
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
    /// "5 + 40 Clover" explained no death: somebody else had done 55. Whoever died must find their whole health again.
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
        // "Clover 40" is split at the blank into name and number, so names in the test data must
        // have no blank in them.
        list.ShowDamage([.. players.Split(", ").Select(static player => player.Split(' ')).Select(static part => (part[0], int.Parse(part[1])))], given, Colors.Tr);
        card.Get<Rectangle>()!.Width = list.Width;
        test.Step();

        SceneObject[] shares = [.. list.Owner.Children.ToArray().Where(static child => child is { Name: "Share", ActiveInHierarchy: true })];
        Text[] numbers = [.. shares.Select(static share => share.FindBelow("Taken")!.Require<Text>())];
        // Four players are told by name. With five, the fourth share holds the rest: Howl 20 and
        // Honey 5 become "+2 25", and the sum stays 100.
        Assert.Equal(told, string.Join(", ", shares.Zip(numbers, static (share, number) => $"{share.FindBelow("Name")!.Require<Text>().Value} {number.Value}")));

        // Nothing lies on the next share or beyond the card, and numbers are whole.
        Assert.All(numbers, static number => Assert.True(number.NaturalWidth <= number.Rectangle.Width, $"{number.Value} is cut."));
        Rectangle[] places = [.. shares.Select(static share => share.Get<Rectangle>()!)];
        Assert.All(places.Zip(places.Skip(1)), static pair => Assert.True(pair.First.Position.X + pair.First.Width <= pair.Second.Position.X, "A share lies on the next one."));
        // With damage given, "By you" takes its width off the right end, and the shares must stop
        // before it.
        float end = list.Width - (given > 0 ? list.Owner.FindBelow("By you")!.Get<Rectangle>()!.Width : 0);
        Assert.True(places[^1].Position.X + places[^1].Width <= end, "The last share lies beyond its place.");

        // Nobody reads a zero as anything but a reproach.
        Text own = list.Owner.FindBelow("Given")!.Require<Text>();
        // For 0 the text still reads "0", but its object must be inactive.
        Assert.Equal((given > 0, $"{given}"), (own.Owner.ActiveInHierarchy, own.Value));
    }
}
