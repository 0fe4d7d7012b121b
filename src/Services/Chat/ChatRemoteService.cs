using Quorvane.RpcSupport;

namespace Quorvane.Vorn;

/// <summary>Private messages. Pages count from 0, the newest message first.</summary>
[RemoteService("ChatRemoteService")]
public sealed class ChatRemoteService(RpcConnection connection) : RemoteServiceProxy(connection)
{
    [RemoteMethod("getChatUsers")]
    public Task<Protobuf.ChatUser[]> GetChatUsers(CancellationToken cancellation = default) =>
        Invoke<Protobuf.ChatUser[]>([], cancellation);

    [RemoteMethod("getUnreadChatUsersCount")]
    public Task<int> GetUnreadChatUsersCount(CancellationToken cancellation = default) =>
        Invoke<int>([], cancellation);

    [RemoteMethod("getFriendMsgs")]
    public Task<Protobuf.FriendChatMessage[]> GetFriendMsgs(
        string friendId, int page, int pageSize, CancellationToken cancellation = default) =>
        Invoke<Protobuf.FriendChatMessage[]>([friendId, page, pageSize], cancellation);

    [RemoteMethod("getGroupMsgs")]
    public Task<Protobuf.FriendChatMessage[]> GetGroupMsgs(
        string groupId, int page, int pageSize, CancellationToken cancellation = default) =>
        Invoke<Protobuf.FriendChatMessage[]>([groupId, page, pageSize], cancellation);

    [RemoteMethod("sendFriendMsg")]
    public Task SendFriendMsg(string friendId, string text, CancellationToken cancellation = default) =>
        Invoke([friendId, text], cancellation);

    [RemoteMethod("sendGroupMsg")]
    public Task SendGroupMsg(string groupId, string text, CancellationToken cancellation = default) =>
        Invoke([groupId, text], cancellation);

    [RemoteMethod("readFriendMsgs")]
    public Task ReadFriendMsgs(string friendId, CancellationToken cancellation = default) =>
        Invoke([friendId], cancellation);

    [RemoteMethod("readGroupMsgs")]
    public Task ReadGroupMsgs(string groupId, CancellationToken cancellation = default) =>
        Invoke([groupId], cancellation);

    [RemoteMethod("deleteFriendMsgs")]
    public Task DeleteFriendMsgs(string friendId, CancellationToken cancellation = default) =>
        Invoke([friendId], cancellation);

    [RemoteMethod("deleteGroupMsgs")]
    public Task DeleteGroupMsgs(string groupId, CancellationToken cancellation = default) =>
        Invoke([groupId], cancellation);
}
