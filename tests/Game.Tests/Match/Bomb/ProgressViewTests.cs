/*
 * Checks who is told that somebody plants: the planter and their team mate read it, each in their
 * own words, and the enemy reads nothing. Each of the three clients gets its own ProgressView,
 * which Read updates for its player before it looks at the text.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Player;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match.Bomb;

public sealed class ProgressViewTests
{
    /// <summary>People guarded a bomb without a word of who worked at it. The other side must find that out by themselves.</summary>
    [Fact]
    public void Friends_read_who_plants_or_defuses_and_enemies_do_not()
    {
        using var room = new BombRoom(3);
        PlayerController carrier = room.Join(0, Team.Tr), mate = room.Join(1, Team.Tr), enemy = room.Join(2, Team.Ct);
        ProgressView[] views = [AddView(0), AddView(1), AddView(2)];
        room.GiveBomb(0, carrier);
        room.Players.Place(carrier, BombRoom.Site, 0);
        room.Players.Place(mate, BombRoom.Site + new Vector3(3, 0, 0), 0);
        room.Players.Place(enemy, BombRoom.Site - new Vector3(3, 0, 0), 0);
        room.Players.Play(carrier, 1.5, new PlayerInput());
        // With the bomb in hand but no key down there is no work yet, so nobody reads anything.
        Assert.Equal((null, null, null), (Read(0, carrier), Read(1, mate), Read(2, enemy)));
        room.Players.Play(carrier, 1, new PlayerInput { Fire = true });
        // The name is taken from the mate's world, since it is the mate's view that shows it.
        string name = room.Players.In(1, () => PlayerManager.Instance.GetPlayer(carrier.OwnerId)!.OwnerPlayer!.ShortName());
        Assert.Equal(("Planting the bomb", $"{name} is planting", null), (Read(0, carrier), Read(1, mate), Read(2, enemy)));
        room.Players.Play(carrier, 0.5, new PlayerInput());
        Assert.Null(Read(1, mate));

        ProgressView AddView(int client) => room.Players.In(client, static () => ProgressView.Add(new SceneObject("Canvas").With(new Canvas())));

        // Gives null when the view is hidden, whatever text it still holds.
        string? Read(int client, PlayerController player) => room.Players.In(client, () =>
        {
            views[client].UpdateView(player);
            return views[client].IsVisible ? views[client].Owner.FindBelow("Action")!.Require<Text>().Value : null;
        });
    }
}
