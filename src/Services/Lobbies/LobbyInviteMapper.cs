/*
 * Builds an invitation from its message and lets a FriendMapper with the same log turn the inviter
 * into a Friend.
 */
using Microsoft.Extensions.Logging;
using Quorvane.Vorn.Friends;

namespace Quorvane.Vorn;

public sealed class LobbyInviteMapper(ILogger log) : ModelMapper<Protobuf.LobbyInvite, LobbyInvite>(log)
{
    readonly FriendMapper friends = new(log);

    public override LobbyInvite ToModel(Protobuf.LobbyInvite message) =>
        new(message.LobbyId, friends.ToModel(message.Inviter), message.Time);
}
