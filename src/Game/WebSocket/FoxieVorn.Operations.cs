using Microsoft.Extensions.Logging;
using Quorvane.Vorn;
using Quorvane.Vorn.Friends;

namespace Quorvane.Zandrove.Websocket;

/// <summary>What can be asked of the services. Everything here fails with a <see cref="FoxieException"/> when they refuse or don't answer.</summary>
public sealed partial class FoxieVorn
{
    readonly Dictionary<string, Task<byte[]?>> imageLoads = [];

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

    public async Task<ChatUser[]> GetConversations() => [.. RecordsOf(await Ask(new FoxieMessage(FoxieTypes.GetConversations))).Select(record =>
    {
        string[] fields = Split('#', record, 2);
        return new ChatUser(ParseFriend(fields[0]), "", 0, ParseNumber(fields[1]));
    })];

    /// <summary>A player's picture, from the disk when it was loaded before. Null when there is none or it can't be had.</summary>
    public Task<byte[]?> LoadImage(string key)
    {
        if (key.Length == 0 || !key.All(char.IsAsciiLetterOrDigit))
            return Task.FromResult<byte[]?>(null);
        if (!imageLoads.TryGetValue(key, out Task<byte[]?>? load) || load.IsCompleted)
            imageLoads[key] = load = Load();
        return load;

        async Task<byte[]?> Load()
        {
            try
            {
                if (await pictures.ReadAvatarFile(key) is { } known)
                    return known;
                if (line is not { } open || await open.LoadPicture(key, gone.Token) is not { } loaded)
                    return null;
                await pictures.WriteAvatarFile(key, loaded);
                return loaded;
            }
            catch (Exception error)
            {
                World.Log.LogInformation("The picture {Key} can't be loaded: {Reason}", key, error.Message);
                return null;
            }
            finally
            {
                imageLoads.Remove(key);
            }
        }
    }

    async Task<FoxieMessage> Ask(FoxieMessage message) =>
        await Request(message) ?? throw new FoxieException($"The services refused \"{message.Type}\" or didn't answer.");

    async Task<Friend[]> AskForPlayers(FoxieMessage message) => [.. RecordsOf(await Ask(message)).Select(ParseFriend)];

    static IEnumerable<string> RecordsOf(FoxieMessage answer) => (answer.FindList("list") ?? []).OfType<string>();
}
