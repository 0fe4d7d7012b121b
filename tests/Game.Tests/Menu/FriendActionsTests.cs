using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.Tests.Menu;

public sealed class FriendActionsTests : IDisposable
{
    readonly LobbyParty party = new(2);

    public void Dispose() => party.Dispose();

    [Fact]
    public void Each_step_offers_the_next_one()
    {
        Friend partner = Find(party.Ids[1]);
        Assert.Equal([FriendAction.InviteFriendToLobby, FriendAction.SendMessage, FriendAction.AddFriend], Offered(partner));
        Do(0, partner, FriendAction.AddFriend);
        Assert.Equal(RelationshipStatus.RequestRecipient, partner.RelationshipStatus);
        Assert.DoesNotContain(FriendAction.AddFriend, Offered(partner));

        party.Wait(() => party.Worlds.In(1, static () => FoxieVorn.Instance!.GetFriendRequestCount() == 1));
        Friend asker = Get(party.Worlds.In(1, static () => FoxieVorn.Instance!.GetFriendsByStatus(RelationshipStatus.RequestInitiator, 0, 10)))[0];
        Do(1, asker, FriendAction.AddFriend);
        party.Wait(() => party.Worlds.In(0, () => FoxieVorn.Instance!.IsFriend(partner.Id)));
        partner = party.Worlds.In(0, () => FoxieVorn.Instance!.FindFriend(partner.Id)!);
        Assert.Equal([FriendAction.InviteFriendToLobby, FriendAction.SendMessage, FriendAction.RemoveFriend], Offered(partner));

        // Whoever has no lobby gets one with the first invitation.
        Do(0, partner, FriendAction.InviteFriendToLobby);
        Assert.Equal([FriendAction.RevokeLobbyInvite, FriendAction.SendMessage, FriendAction.RemoveFriend], Offered(partner));
        party.Do(1, static () => LobbyActions.AcceptInvite(FoxieVorn.Instance!.Invitations[0].LobbyId));
        party.Wait(() => party.LobbyOf(0)!.Members.Length == 2);
        Assert.Equal([FriendAction.SendMessage, FriendAction.KickLobbyMember, FriendAction.RemoveFriend], Offered(partner));
        Assert.Empty(Offered(party.Worlds.In(0, static () => FoxieVorn.Instance!.GetOwnPlayer()!)));
    }

    Friend Find(string id) => Get(party.Worlds.In(0, () => FoxieVorn.Instance!.SearchPlayers(id, 0, 1)))[0];

    T Get<T>(Task<T> task)
    {
        party.Wait(() => task.IsCompleted);
        return task.GetAwaiter().GetResult();
    }

    void Do(int player, Friend other, FriendAction action) => party.Do(player, () => FriendActions.Get(action).Execute(other));

    FriendAction[] Offered(Friend player) => party.Worlds.In(0, () => FriendActions.All.Where(action => action.IsAvailable(player)).Select(static action => action.Id).ToArray());
}
