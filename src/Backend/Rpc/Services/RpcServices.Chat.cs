/*
 * Registers the remote methods for chat, groups and clans with the door. Each handler is a thin
 * layer: it passes the arguments to the Chat, Groups or Clans service and turns what comes back
 * into messages. Where a method acts for a player, the id comes from client.PlayerId and not from
 * an argument, so a caller can't speak for somebody else. The strings are the names that clients
 * call, and the parameters after the client must match in number and order what they send.
 */
using Quorvane.Vorn.Protobuf;

namespace Quorvane.Backend.Rpc;

public sealed partial class RpcServices
{
    void HandleChat()
    {
        const string service = "ChatRemoteService";
        Chat chat = services.Chat;
        door.Handle(service, "getChatUsers", (RpcClient client) => chat.Conversations(client.PlayerId).Select(Messages.Of).ToArray());
        door.Handle(service, "getUnreadChatUsersCount", (RpcClient client) => chat.CountUnread(client.PlayerId));
        door.Handle(service, "getFriendMsgs", (RpcClient client, string playerId, int page, int pageSize) =>
            chat.WithPlayer(client.PlayerId, playerId, page, pageSize).Select(Messages.Of).ToArray());
        door.Handle(service, "getGroupMsgs", (RpcClient client, string groupId, int page, int pageSize) =>
            chat.InGroup(client.PlayerId, groupId, page, pageSize).Select(Messages.Of).ToArray());
        // The declared Task decides what travels: RpcMethod goes by the handler's return type, so
        // a result of the call itself isn't sent back.
        door.Handle(service, "sendFriendMsg", Task (RpcClient client, string playerId, string text) => chat.SendToPlayer(client.PlayerId, playerId, text));
        door.Handle(service, "sendGroupMsg", (RpcClient client, string groupId, string text) => chat.SendToGroup(client.PlayerId, groupId, text));
        door.Handle(service, "readFriendMsgs", (RpcClient client, string playerId) => chat.MarkRead(client.PlayerId, playerId));
        door.Handle(service, "readGroupMsgs", (RpcClient client, string groupId) => chat.MarkGroupRead(client.PlayerId, groupId));
        door.Handle(service, "deleteFriendMsgs", (RpcClient client, string playerId) => chat.Delete(client.PlayerId, playerId));
        door.Handle(service, "deleteGroupMsgs", (RpcClient client, string groupId) => chat.DeleteGroupMessages(client.PlayerId, groupId));

        // Groups answer under a service name of their own, though their messages are read and sent
        // through the chat service above.
        const string groupService = "GroupRemoteService";
        Groups groups = services.Groups;
        door.Handle(groupService, "createGroup", async Task<Group> (RpcClient client, string[] playerIds) =>
            Messages.Of(await groups.Create(client.PlayerId, playerIds)));
        door.Handle(groupService, "joinGroup", async Task<Group> (RpcClient client, string groupId) =>
            Messages.Of(await groups.Join(client.PlayerId, groupId)));
        door.Handle(groupService, "leaveGroup", (RpcClient client, string groupId) => groups.Leave(client.PlayerId, groupId));
    }

    void HandleClans()
    {
        const string service = "ClanRemoteService";
        Clans clans = services.Clans;
        door.Handle(service, "createClan", (RpcClient client, string name) => clans.Create(client.PlayerId, name));
        door.Handle(service, "findClan", (string text) => clans.Find(text).Select(Message).ToArray());
        // The return type is spelled out to allow null: a name that no clan has is answered with
        // null, not with a refusal.
        door.Handle(service, "getClan", Vorn.Protobuf.Clan? (string name) => clans.Get(name) is { } clan ? Message(clan) : null);
        door.Handle(service, "requestToJoinClan", (RpcClient client, string name) => clans.AskToJoin(client.PlayerId, name));
        door.Handle(service, "inviteToClan", (RpcClient client, string playerId) => clans.Invite(client.PlayerId, playerId));
        // The role's permissions arrive as a list and are packed into flags by Read, which refuses
        // the call before the clan is touched if one of them is unknown.
        door.Handle(service, "assignRoleToMember", (RpcClient client, string playerId, Vorn.Protobuf.ClanRole role) => clans.AssignRole(
            client.PlayerId, playerId, new ClanRole(role.Name, role.ExtraInt, Read(role.Permissions))));
        door.Handle(service, "sendMsgToClan", (RpcClient client, string text) => clans.Send(client.PlayerId, text));

        // The cast carries the number over, so the clan's access values and ClanType must be
        // numbered alike.
        static Vorn.Protobuf.Clan Message(Clan clan) => new() { Name = clan.Name, Type = (ClanType)clan.Access };
    }

    /// <summary>
    /// Packs a list of permissions into flags, one bit for each number: 0 and 3 give 1 | 8 = 9.
    /// Repeated permissions change nothing, and an empty list gives None.
    /// </summary>
    static ClanRights Read(IEnumerable<ClanPermission> permissions)
    {
        ClanRights rights = ClanRights.None;
        foreach (ClanPermission permission in permissions)
        {
            // RpcMethod checks enums only as arguments, not inside a message such as ClanRole.
            // Unchecked, a number of 33 would shift by 1, since only the low five bits count, and
            // grant another permission.
            Demand.That(Enum.IsDefined(permission), Refusal.Invalid);
            rights |= (ClanRights)(1 << (int)permission);
        }

        return rights;
    }
}
