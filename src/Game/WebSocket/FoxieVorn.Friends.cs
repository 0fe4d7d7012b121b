using Quorvane.Vorn;
using Quorvane.Vorn.Friends;

namespace Quorvane.Zandrove.Websocket;

/// <summary>Friends, and what players write to each other. All that is asked here fails as <see cref="Ask"/> does.</summary>
public sealed partial class FoxieVorn
{
    /// <summary>The profile's friends by id. Somebody may have thousands, so they are read once for each list that the server sends.</summary>
    Dictionary<string, Friend> knownFriends = [];

    object? knownFriendsSource;

    Dictionary<string, Friend> KnownFriends
    {
        get
        {
            object? source = Profile.Get(ProfileKeys.Friends);
            if (!ReferenceEquals(source, knownFriendsSource))
            {
                knownFriends = Profile.GetRecords(ProfileKeys.Friends).Select(ParseFriend).ToDictionary(static friend => friend.Id);
                knownFriendsSource = source;
            }

            return knownFriends;
        }
    }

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
    /// <returns>What the two are to each other now: mostly, the other one was only asked.</returns>
    public async Task<RelationshipStatus> AddFriend(string playerId) =>
        (RelationshipStatus)((await Ask(new FoxieMessage(FoxieTypes.AddFriend) { ["userId"] = playerId })).FindNumber("status") ?? 0);

    /// <summary>Ends a friendship, or a request from either side.</summary>
    public Task IgnoreFriend(string playerId) => Ask(new FoxieMessage(FoxieTypes.IgnoreFriend) { ["userId"] = playerId });

    /// <returns>The message as the partner gets it.</returns>
    public async Task<FriendChatMessage> SendPrivateMessage(string playerId, string text)
    {
        FoxieMessage answer = await Ask(new FoxieMessage(FoxieTypes.SendMessage) { ["userId"] = playerId, ["text"] = text });
        return ParseChatMessage(answer.FindText("message") ?? throw new FoxieException("The services took a message and didn't say which."));
    }

    /// <summary>For messages that are seen when they come: pages are marked when they are read.</summary>
    public Task MarkRead(string playerId) => Ask(new FoxieMessage(FoxieTypes.MarkRead) { ["userId"] = playerId });

    /// <summary>Those before a message, the newest first: whatever comes meanwhile moves nothing.</summary>
    public async Task<FriendChatMessage[]> GetMessagesBefore(string playerId, long messageId, int count)
    {
        FoxieMessage answer = await Ask(new FoxieMessage(FoxieTypes.GetMessages)
        {
            ["userId"] = playerId,
            ["before"] = messageId.ToString(System.Globalization.CultureInfo.InvariantCulture),
            ["pageSize"] = count,
        });
        return [.. RecordsOf(answer).Select(ParseChatMessage)];
    }

    /// <summary>The newest first. Reading page 0 marks them all as read.</summary>
    public async Task<FriendChatMessage[]> GetMessages(string playerId, int page, int pageSize)
    {
        FoxieMessage answer = await Ask(new FoxieMessage(FoxieTypes.GetMessages) { ["userId"] = playerId, ["page"] = page, ["pageSize"] = pageSize });
        return [.. RecordsOf(answer).Select(ParseChatMessage)];
    }

    public async Task<ChatUser[]> GetConversations() => [.. RecordsOf(await Ask(new FoxieMessage(FoxieTypes.GetConversations))).Select(ParseConversation)];

    /// <summary>One has come, gone, or changed.</summary>
    internal void TakeFriend(string record, bool isGone)
    {
        Friend friend = ParseFriend(record);
        Dictionary<string, Friend> known = KnownFriends;
        List<object?> records = Profile.Get(ProfileKeys.Friends) as List<object?> ?? [];
        int place = known.ContainsKey(friend.Id) ? records.FindIndex(entry => PlayerText.IsOf((string)entry!, friend.Id)) : -1;
        if (isGone)
        {
            known.Remove(friend.Id);
            if (place >= 0)
                records.RemoveAt(place);
        }
        else
        {
            known[friend.Id] = friend;
            if (place >= 0)
                records[place] = record;
            else
                records.Add(record);
        }

        Profile.Put(ProfileKeys.Friends, knownFriendsSource = records);
        FriendUpdated.Invoke(friend);
    }

    async Task<Friend[]> AskForPlayers(FoxieMessage message) => [.. RecordsOf(await Ask(message)).Select(ParseFriend)];
}
