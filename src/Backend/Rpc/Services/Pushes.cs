/*
 * Maps each announcement of the rules to the listener, the event name and the values that a client
 * receives. Of picks the case by the notice's type and builds the messages through Messages; a
 * change of relation goes on to its own overload, because the event depends on the relation before
 * and after. The values are matched by position, so their order and number belong to the agreement
 * with clients, as do the names. That is why a rewarded ad sends empty arrays in its last two
 * places instead of dropping them.
 */
using Quorvane.Vorn.Friends;

namespace Quorvane.Backend.Rpc;

/// <summary>What the rules announce, as the events that clients listen to.</summary>
static class Pushes
{
    /// <summary>
    /// Shared by the notices about players and by those about relations, which the second overload
    /// handles.
    /// </summary>
    const string Friends = "FriendsRemoteEventListener";
    const string Matchmaking = "MatchmakingRemoteEventListener";

    /// <returns>Null for what these clients have no event for.</returns>
    public static (string Listener, string Event, object?[] Values)? Of(Notice notice) => notice switch
    {
        PlayerRenamed news => (Friends, "onFriendNameChanged", [news.PlayerId, news.Name]),
        AvatarChanged news => (Friends, "onFriendAvatarChanged", [news.PlayerId, news.AvatarId]),
        PresenceChanged news => (Friends, "onPlayerStatusChanged", [news.PlayerId, Messages.Of(news.Presence)]),
        RelationChanged news => Of(news),

        MessageReceived news => ("MessagesRemoteEventListener", "onMsgFromFriend", [Messages.Of(news.Message)]),
        AdRewarded news => ("AdsRemoteEventListener", "onAdRewarded",
            [
                Messages.Of(news.Gains.Amounts),
                news.Gains.Items.Select(Messages.Of).ToArray(),
                Array.Empty<Vorn.Protobuf.InventoryItem>(),
                Array.Empty<Vorn.Protobuf.ItemQuantity>(),
            ]),

        LobbyJoined news => (Matchmaking, "onNewPlayerJoinedLobby", [Messages.Of(news.Newcomer)]),
        LobbyLeft news => (Matchmaking, "onPlayerLeftLobby", [news.LeaverId]),
        LobbyKicked news => (Matchmaking, "onPlayerKickedFromLobby", [news.KickerId, news.KickedId]),
        LobbyInvited news => (Matchmaking, "onNewPlayerInvitedToLobby", [news.InviterId, Messages.Of(news.Invited)]),
        LobbyInvitationReceived news => (Matchmaking, "onReceivedInviteToLobby", [Messages.Of(news.Inviter), news.LobbyId]),
        LobbyInvitationRevoked news => (Matchmaking, "onRevokeInviteToLobby", [news.InviterId, news.InvitedId]),
        LobbyInvitationRefused news => (Matchmaking, "onRefuseInviteToLobby", [news.InviterId, news.InvitedId]),
        LobbyOwnerChanged news => (Matchmaking, "onLobbyOwnerChanged", [news.OwnerId]),
        LobbyRenamed news => (Matchmaking, "onLobbyNameChanged", [news.Name]),
        LobbyTypeChanged news => (Matchmaking, "onLobbyTypeChanged", [Messages.Of(news.Type)]),
        LobbyJoinableChanged news => (Matchmaking, "onLobbyJoinableChanged", [news.Joinable]),
        LobbyMaxMembersChanged news => (Matchmaking, "onLobbyMaxMembersChanged", [(byte)news.MaxMembers]),
        LobbyDataChanged news => (Matchmaking, "onLobbyDataChanged", [Messages.Of(news.Changes)]),
        LobbyGameServerChanged news => (Matchmaking, "onLobbyGameServerChanged", [Messages.Of(news.Server)]),
        LobbyRoomChanged news => (Matchmaking, "onLobbyRelayGameChanged", [Messages.Of(news.Room)]),
        LobbyChatted news => (Matchmaking, "onLobbyChatMessage", [news.SenderId, news.Text]),
        _ => null,
    };

    /// <summary>
    /// The first fitting case wins, so the new relation goes before the old one. A request that is
    /// accepted goes from RequestInitiator to Friend and must be told as onFriendAdded; with the
    /// old relation tested first it would look like a revoked request. If a friend becomes anything
    /// but a friend or a requester, onFriendRemoved is sent, with the id alone. Changes that touch
    /// neither relation, before or after, give null and no event.
    /// </summary>
    static (string, string, object?[])? Of(RelationChanged news) => (news.Before, news.Other.Relation) switch
    {
        (_, RelationshipStatus.Friend) => (Friends, "onFriendAdded", [Messages.Of(news.Other)]),
        (_, RelationshipStatus.RequestInitiator) => (Friends, "onNewFriendshipRequest", [Messages.Of(news.Other)]),
        (RelationshipStatus.Friend, _) => (Friends, "onFriendRemoved", [news.Other.Player.Id]),
        (RelationshipStatus.RequestInitiator, _) => (Friends, "onRevokeFriendshipRequest", [news.Other.Player.Id]),
        _ => null,
    };
}
