/*
 * Checks that the character data has its pictures and that the players of a room wear different
 * skins. The room test reads the skins as one client sees them and compares them with what that
 * client's Wardrobe answers for the same player. It does so again after one player has left and
 * another has died and come back, and finally asks a newcomer's Wardrobe.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Xunit;

namespace Quorvane.Zandrove.Tests.Player.Registry;

public sealed class WardrobeTests
{
    [Fact]
    public void A_new_figure_without_a_picture_of_its_head_is_found_by_the_checks()
    {
        Assert.Empty(Wardrobe.FindProblems());
        PlayerCharacters side = Assets.Load<PlayerCharacters>("data/characters/ct.json");
        // The with expression makes a changed copy, so the loaded data keeps its own list of
        // skins.
        Assert.False(Wardrobe.HasAllFaces(side with { Skins = [.. side.Skins, "stranger"] }));
    }

    /// <summary>Also after somebody has left and others have died: the face beside the score would belong to nobody whom one meets.</summary>
    [Fact]
    public void Everybody_is_known_by_one_figure_that_no_friend_has()
    {
        using var room = new PlayersInRoom(4);
        for (int i = 0; i < 3; i++)
            room.Join(i, Team.Ct);
        room.RunUntil(() => LooksSeenBy(2).Length == 3);
        string[] looks = LooksSeenBy(2);
        Assert.Equal(3, looks.Distinct().Count());

        using (room[0].Enter())
            RelayTasks.LeaveRoom().Forget();
        int lastLife = room.Own(1)!.NetView.ViewId;
        using (room[1].Enter())
            room.Own(1)!.RequestDie();
        // RequestDie takes effect over several frames. A new view id shows that the next life has
        // begun, and the copy and the count show that client 2 has seen both the new body and the
        // departure.
        room.RunUntil(() => room.Own(1) is { } next && next.NetView.ViewId != lastLife && room.Copy(2, next) != null && LooksSeenBy(2).Length == 2);
        // The list is sorted by owner id, so leaving out the first entry drops player 0, who has
        // left.
        Assert.Equal(looks[1..], LooksSeenBy(2));

        room.Join(3, Team.Tr);
        Assert.DoesNotContain(room.In(3, static () => PlayerManager.Instance.Wardrobe!.SkinOf(RelayNetwork.Client.LocalPlayer, Team.Ct)), looks[1..]);   // who goes over

        // By actor. Each must wear what their face beside the score promises.
        string[] LooksSeenBy(int viewer) => room.In(viewer, () =>
        {
            // RemotePlayers lacks the viewer's own body, so it is added, or nothing while the
            // viewer has none.
            PlayerController[] bodies = [.. PlayerManager.Instance.RemotePlayers, .. PlayerManager.Instance.LocalPlayer is { } own ? [own] : Array.Empty<PlayerController>()];
            return bodies.OrderBy(static body => body.OwnerId).Select(static body =>
            {
                string skin = CharacterKeys.ParseId(body.Owner.Name).Skin;
                Assert.Equal(skin, PlayerManager.Instance.Wardrobe!.SkinOf(body.OwnerPlayer!, Team.Ct));
                return skin;
            }).ToArray();
        });
    }
}
