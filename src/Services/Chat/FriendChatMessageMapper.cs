using Microsoft.Extensions.Logging;
using Quorvane.Vorn.Friends;

namespace Quorvane.Vorn;

public sealed class FriendChatMessageMapper(ILogger log)
    : ModelMapper<Protobuf.FriendChatMessage, FriendChatMessage>(log)
{
    public override FriendChatMessage ToModel(Protobuf.FriendChatMessage message) => ToModel(message, sender: null);

    public FriendChatMessage ToModel(Protobuf.FriendChatMessage message, Friend? sender) => new()
    {
        Sender = sender,
        Text = message.Text,
        Time = message.Time,
        ExtraFlag = message.ExtraFlag,
    };
}
