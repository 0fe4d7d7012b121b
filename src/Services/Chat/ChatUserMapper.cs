using Microsoft.Extensions.Logging;
using Quorvane.Vorn.Friends;

namespace Quorvane.Vorn;

/// <summary>A conversation is with the group when there is one, else with the friend.</summary>
public sealed class ChatUserMapper(ILogger log) : ModelMapper<Protobuf.ChatUser, ChatUser>(log)
{
    readonly FriendMapper friends = new(log);
    readonly ChatGroupMapper groups = new(log);

    public override ChatUser ToModel(Protobuf.ChatUser message)
    {
        if (message.Group is not null)
        {
            return new ChatUser(
                groups.ToModel(message.Group), message.LastMessage, message.LastMessageTime, message.UnreadCount);
        }

        if (message.Friend is null)
            throw new InvalidDataException("The conversation has neither a friend nor a group.");

        return new ChatUser(
            friends.ToModel(message.Friend), message.LastMessage, message.LastMessageTime, message.UnreadCount);
    }
}
