using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;

namespace Quorvane.Zandrove.Websocket;

/// <summary>What is known of the player without asking, and who wants to hear when it changes.</summary>
public sealed partial class FoxieVorn
{
    /// <summary>The player's own. It stays through lost lines; each log-in brings it anew.</summary>
    public ZurProfile Profile { get; } = new();

    /// <summary>What the server tells every game: the catalogue of items and its prices.</summary>
    public ZurProfile ServerConfig { get; } = new();

    /// <summary>A friend came, went, or is different now.</summary>
    public VornCallback<Friend> FriendUpdated { get; } = new(World.Current.Log);

    public VornCallback ProfileChanged { get; } = new(World.Current.Log);

    /// <summary>Comes after <see cref="ProfileChanged"/>.</summary>
    public VornCallback ProfileRefreshed { get; } = new(World.Current.Log);

    public VornCallback<FriendChatMessage> ChatMessageReceived { get; } = new(World.Current.Log);

    /// <summary>Somebody wants to be the player's friend.</summary>
    public VornCallback<Friend> FriendRequested { get; } = new(World.Current.Log);

    /// <summary>A friendship has begun: one of the two has asked, and the other accepted.</summary>
    public VornCallback<Friend> FriendAccepted { get; } = new(World.Current.Log);

    public async Task Rename(string name)
    {
        await Ask(new FoxieMessage(FoxieTypes.Rename) { ["name"] = name });
        logIn.NotePlayer(name);
    }

    /// <param name="image">A PNG or JPEG file of 45 kB at most. Empty takes the picture away.</param>
    public Task SetPicture(byte[] image) => Ask(new FoxieMessage(FoxieTypes.SetPicture) { ["picture"] = Convert.ToBase64String(image) });

    /// <summary>For whoever has reached the last level, which begins anew.</summary>
    /// <returns>The next veteran medal. It has taken the place of the one before.</returns>
    public async Task<InventoryItem> ClaimMedal() => ItemOf(await Ask(new FoxieMessage(FoxieTypes.ClaimMedal)));

    /// <summary>For whoever has helped often enough.</summary>
    /// <returns>The next medal for assistance. It has taken the place of the one before.</returns>
    public async Task<InventoryItem> ClaimAssistanceMedal() => ItemOf(await Ask(new FoxieMessage(FoxieTypes.ClaimAssistanceMedal)));

    /// <summary>Null before the first log-in.</summary>
    public Friend? GetOwnPlayer()
    {
        if (!Profile.IsLoaded)
            return null;
        string id = Profile.GetText(ProfileKeys.Id);
        return new Friend(new VornPlayer(id, id, Profile.GetText(ProfileKeys.Name), Profile.GetText(ProfileKeys.Avatar), null));
    }

    public bool IsOwnPlayer(VornPlayer player) => Profile.IsLoaded && player.Id == Profile.GetText(ProfileKeys.Id);

    public Friend[] GetFriends() => [.. KnownFriends.Values];

    public Friend? FindFriend(string playerId) => KnownFriends.GetValueOrDefault(playerId);

    public bool IsFriend(string playerId) => KnownFriends.ContainsKey(playerId);

    /// <summary>How many messages are new.</summary>
    public int GetUnreadMessageCount() => (int)Profile.GetNumber(ProfileKeys.Unread);

    /// <summary>What waits in the messages: new ones, and invitations, which stand in the conversation with their sender.</summary>
    public int CountNews() => GetUnreadMessageCount() + Profile.GetRecords(ProfileKeys.Invitations).Count();

    /// <summary>How many players wait to become friends.</summary>
    public int GetFriendRequestCount() => (int)Profile.GetNumber(ProfileKeys.FriendRequests);
}
