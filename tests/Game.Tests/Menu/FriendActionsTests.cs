using Quorvane.Engine;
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
        Do(0, partner, FriendAction.RevokeFriend);
        Do(0, partner, FriendAction.AddFriend);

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

    [Fact]
    public void Who_follows_a_friend_can_call_it_off_until_they_are_there()
    {
        party.Do(0, LobbyActions.CreateLobby);
        party.Wait(() => party.LobbyOf(0)!.Data.Count > 0);
        party.Start();
        party.Wait(() => party.Worlds.In(0, LobbyParty.IsPlaying));
        Friend friend;
        do
            friend = Find(party.Ids[0], seeker: 1);
        while (friend.PlayInGame?.RelayGame == null);

        bool offeredAtEnd = true;
        Task way = party.Worlds.In(1, async () =>
        {
            await LobbyActions.JoinFriendGame(friend.PlayInGame!.RelayGame!);
            offeredAtEnd = OffersWayBack();
        });
        Assert.True(party.Worlds.In(1, OffersWayBack));
        party.Wait(() => way.IsCompleted);
        Assert.False(offeredAtEnd);
        party.Wait(() => party.Worlds.In(1, LobbyParty.IsPlaying));

        static bool OffersWayBack() => World.Current.FindComponent<Dialog>()?.Owner.FindBelow("Button") != null;
    }

    Friend Find(string id, int seeker = 0) => Get(party.Worlds.In(seeker, () => FoxieVorn.Instance!.SearchPlayers(id, 0, 1)))[0];

    T Get<T>(Task<T> task)
    {
        party.Wait(() => task.IsCompleted);
        return task.GetAwaiter().GetResult();
    }

    void Do(int player, Friend other, FriendAction action) => party.Do(player, () =>
    {
        Assert.True(FriendActions.Get(action).IsAvailable(other), $"{action} isn't offered for somebody who is {other.RelationshipStatus}.");
        return FriendActions.Get(action).Execute(other);
    });

    FriendAction[] Offered(Friend player) => party.Worlds.In(0, () => FriendActions.All.Where(action => action.IsAvailable(player)).Select(static action => action.Id).ToArray());
}
