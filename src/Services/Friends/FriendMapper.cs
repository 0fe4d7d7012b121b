using Microsoft.Extensions.Logging;
using Quorvane.Vorn.Player;

namespace Quorvane.Vorn.Friends;

public sealed class FriendMapper(ILogger log) : ModelMapper<Protobuf.PlayerFriend, Friend>(log)
{
    public override Friend ToModel(Protobuf.PlayerFriend message)
    {
        if (message.Player is null)
            throw new InvalidDataException("The friend record has no player.");

        var friend = new Friend();
        PlayerMapper.Fill(friend, message.Player);
        friend.RelationshipStatus = RelationOf(message.RelationshipStatus);
        return friend;
    }

    internal static RelationshipStatus RelationOf(Protobuf.RelationshipStatus status) =>
        EnumConverter<Protobuf.RelationshipStatus, RelationshipStatus>.ToModel(status);
}
