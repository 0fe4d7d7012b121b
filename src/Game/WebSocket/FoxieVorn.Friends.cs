using Quorvane.Vorn;
using Quorvane.Vorn.Friends;

namespace Quorvane.Zandrove.Websocket;

/// <summary>Friends, and what players write to each other. All that is asked here fails as <see cref="Ask"/> does.</summary>
public sealed partial class FoxieVorn
{
    /// <summary>Open requests: those that the player got, or those that they sent. There is none for any other status.</summary>
    public async Task<Friend[]> GetFriendsByStatus(RelationshipStatus status, int page, int pageSize)
    {
        if (status is not (RelationshipStatus.RequestInitiator or RelationshipStatus.RequestRecipient))
            return [];
        Friend[] friends = await AskForPlayers(new FoxieMessage(FoxieTypes.GetFriends) { ["status"] = (int)status, ["page"] = page, ["pageSize"] = pageSize });
        foreach (Friend friend in friends)
            friend.RelationshipStatus = status;
        return friends;
    }

    public async Task<Friend[]> SearchPlayers(string text, int page, int pageSize)
    {
        Friend[] found = await AskForPlayers(new FoxieMessage(FoxieTypes.SearchPlayers) { ["text"] = text, ["page"] = page, ["pageSize"] = pageSize });
        foreach (Friend player in found)
            player.RelationshipStatus = IsFriend(player.Id) ? RelationshipStatus.Friend : RelationshipStatus.None;
        return found;
    }

    /// <summary>Asks for a friendship, or accepts the one that the other player asked for.</summary>
    public Task AddFriend(string playerId) => Ask(new FoxieMessage(FoxieTypes.AddFriend) { ["userId"] = playerId });

    /// <summary>Ends a friendship, or a request from either side.</summary>
    public Task IgnoreFriend(string playerId) => Ask(new FoxieMessage(FoxieTypes.IgnoreFriend) { ["userId"] = playerId });

    public Task SendPrivateMessage(string playerId, string text) =>
        Ask(new FoxieMessage(FoxieTypes.SendMessage) { ["userId"] = playerId, ["text"] = text });

    /// <summary>The newest first. Reading page 0 marks them all as read.</summary>
    public async Task<FriendChatMessage[]> GetMessages(string playerId, int page, int pageSize)
    {
        FoxieMessage answer = await Ask(new FoxieMessage(FoxieTypes.GetMessages) { ["userId"] = playerId, ["page"] = page, ["pageSize"] = pageSize });
        return [.. RecordsOf(answer).Select(ParseChatMessage)];
    }

    public async Task<ChatUser[]> GetConversations() => [.. RecordsOf(await Ask(new FoxieMessage(FoxieTypes.GetConversations))).Select(ParseConversation)];

    async Task<Friend[]> AskForPlayers(FoxieMessage message) => [.. RecordsOf(await Ask(message)).Select(ParseFriend)];
}
