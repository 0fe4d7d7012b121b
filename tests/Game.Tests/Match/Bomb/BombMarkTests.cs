/*
 * Checks that the bomb's mark on a defender's screen turns faint while another player stands in
 * front of it, and is full again once they step aside.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match.Bomb;

public sealed class BombMarkTests
{
    /// <summary>On a friend's back, it was taken for their luggage.</summary>
    [Fact]
    public void The_mark_of_the_bomb_fades_while_it_lies_on_somebody()
    {
        using var room = new BombRoom(2);
        PlayerController other = room.Join(0, Team.Tr), defender = room.Join(1, Team.Ct);
        room.Plant(0, other);
        // The camera below is placed by hand, so the defender's own body is kept well behind it.
        room.Players.Place(defender, new Vector3(0, 0, -20), 0);
        BombMarkView mark = room.Players.In(1, () =>
        {
            Camera eyes = new SceneObject("Eyes").With(new MainCamera()).Add(new Camera());
            eyes.Transform.Position = new Vector3(0, 1.6f, 0);
            OcclusionControl.Instance.SetCamera(eyes);
            BombMarkView added = BombMarkView.Add(new SceneObject("Canvas").With(new Canvas()));
            added.SetPlayer(defender);
            added.Planted = new Vector3(1, 0.5f, 6);
            return added;
        });

        Assert.Equal(1, OpacityWith(new Vector3(-2, 0, 5)));
        // The line from the eyes to the mark passes x = 0.83 at z = 5, so a body at 0.9 covers it,
        // while one at -2 is clear of it.
        Assert.InRange(OpacityWith(new Vector3(0.9f, 0, 5)), 0.1f, 0.5f);
        Assert.Equal(1, OpacityWith(new Vector3(-2, 0, 5)));

        float OpacityWith(Vector3 place)
        {
            room.Players.Place(other, place, 0);
            // Gives the move time to reach client 1 and the fade time to finish.
            room.Players.Run(0.5);
            return mark.Owner.FindBelow("Mark")!.Require<CanvasGroup>().Alpha;
        }
    }
}
