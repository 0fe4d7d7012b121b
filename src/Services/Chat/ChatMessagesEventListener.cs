using Quorvane.RpcSupport;

namespace Quorvane.Vorn;

[RemoteEventListener("MessagesRemoteEventListener")]
sealed class ChatMessagesEventListener(ChatService service)
{
    [Event("onMsgFromFriend")]
    public Task OnMsgFromFriend(Protobuf.FriendChatMessage message) => service.Receive(message);
}
