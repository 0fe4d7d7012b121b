/*
 * Registers the remote methods for friends, player search and avatars. Queries go to the Friends
 * service with the caller's id, since relations are seen from the caller's side, while facts that
 * are the same for everyone come from services.Players. The changes of a relation all have one
 * shape and are registered through HandleChange. Records and Read translate between the rules'
 * types and the messages.
 */
using Quorvane.Vorn.Protobuf;
using RelationshipStatus = Quorvane.Vorn.Friends.RelationshipStatus;
using Relation = Quorvane.Vorn.Protobuf.RelationshipStatus;

namespace Quorvane.Backend.Rpc;

public sealed partial class RpcServices
{
    void HandleFriends()
    {
        const string service = "FriendsRemoteService";
        Friends friends = services.Friends;
        door.Handle(service, "getPlayerFriends", (RpcClient client, Relation[] relations, int page, int pageSize) =>
            Records(friends.List(client.PlayerId, Read(relations), page, pageSize)));
        // Counts the ids of the same list that getPlayerFriendsIds returns, so the two agree for
        // the same relations. The cast makes the result travel as a 64-bit number.
        door.Handle(service, "getPlayerFriendsCount", (RpcClient client, Relation[] relations) =>
            (long)friends.ListIds(client.PlayerId, Read(relations)).Count);
        door.Handle(service, "getPlayerFriendsIds", (RpcClient client, Relation[] relations) =>
            friends.ListIds(client.PlayerId, Read(relations)).ToArray());
        door.Handle(service, "searchPlayers", (RpcClient client, string text, int page, int pageSize) =>
            Records(friends.Search(client.PlayerId, text, page, pageSize)));
        door.Handle(service, "getPlayersCount", (RpcClient client, string text) => friends.CountFound(client.PlayerId, text));
        door.Handle(service, "getPlayerFriendById", (RpcClient client, string playerId) => Messages.Of(friends.Get(client.PlayerId, playerId)));
        door.Handle(service, "getPlayerById", (string playerId) => Messages.Of(services.Players.Get(playerId)));
        door.Handle(service, "getOnlineStatus", (string playerId) => Messages.Of(services.Players.Get(playerId).Presence.Status));
        // The pictures are wrapped without a copy, so their arrays must not change while the
        // answer is being written.
        door.Handle(service, "getAvatars", (string[] avatarIds) => services.Players.GetAvatars(avatarIds)
            .Select(picture => new PlayerAvatar { AvatarId = picture.Key, Image = Google.Protobuf.UnsafeByteOperations.UnsafeWrap(picture.Value) })
            .ToArray());

        HandleChange("sendFriendRequest", friends.Request);
        HandleChange("revokeFriendRequest", friends.Revoke);
        HandleChange("acceptFriendRequest", friends.Accept);
        HandleChange("ignoreFriendRequest", friends.Ignore);
        HandleChange("blockFriend", friends.Block);
        HandleChange("unblockFriend", friends.Unblock);
        HandleChange("removeFriend", friends.Remove);

        // Registers a change that takes the caller and the other player, in this order, and
        // answers with the relation that results. A new change needs only a method of this shape
        // on Friends.
        void HandleChange(string method, Func<string, string, Task<RelationshipStatus>> change) =>
            door.Handle(service, method, async Task<Relation> (RpcClient client, string playerId) => Messages.Of(await change(client.PlayerId, playerId)));
    }

    static PlayerFriend[] Records(IEnumerable<KnownPlayer> players) => [.. players.Select(Messages.Of)];

    /// <summary>
    /// Keeps order and length, so an empty list stays empty and its meaning is left to the Friends
    /// service.
    /// </summary>
    static RelationshipStatus[] Read(Relation[] relations) =>
        Array.ConvertAll(relations, Vorn.EnumConverter<Relation, RelationshipStatus>.ToModel);
}
