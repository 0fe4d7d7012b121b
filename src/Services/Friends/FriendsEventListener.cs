using Quorvane.RpcSupport;
using Quorvane.Vorn.Player;

namespace Quorvane.Vorn.Friends;

/// <summary>Keeps the friends in step with what the server announces.</summary>
[RemoteEventListener("FriendsRemoteEventListener")]
sealed class FriendsEventListener(FriendsService service, LocalFileCache avatars)
{
    [Event("onPlayerStatusChanged")]
    public void OnPlayerStatusChanged(string playerId, Protobuf.PlayerStatus message)
    {
        if (service.GetFriend(playerId) is not { } friend)
            return;

        PlayerStatus status = PlayerStatusMapper.ToModel(message);
        friend.Status = status;
        service.FriendStatusChanged.Invoke(new FriendStatusChange(status, friend));
        service.FriendChanged.Invoke(friend);
    }

    [Event("onFriendNameChanged")]
    public void OnFriendNameChanged(string playerId, string name)
    {
        if (service.GetFriend(playerId) is not { } friend)
            return;

        friend.Name = name;
        service.FriendNameChanged.Invoke(new FriendNameChange(playerId, name));
        service.FriendChanged.Invoke(friend);
    }

    [Event("onFriendAvatarChanged")]
    public async Task OnFriendAvatarChanged(string playerId, string avatarId)
    {
        if (service.GetFriend(playerId) is not { } friend)
            return;

        friend.AvatarId = avatarId;
        await avatars.LoadAndStoreAvatar(friend);
        service.FriendAvatarChanged.Invoke(new FriendAvatarChange(playerId, avatarId));
        service.FriendChanged.Invoke(friend);
    }

    [Event("onFriendAdded")]
    public async Task OnFriendAdded(Protobuf.PlayerFriend record) => service.Add(await Read(record));

    [Event("onFriendRemoved")]
    public void OnFriendRemoved(string playerId) => service.Remove(playerId);

    [Event("onNewFriendshipRequest")]
    public async Task OnNewFriendshipRequest(Protobuf.PlayerFriend record)
    {
        Friend sender = await Read(record);
        service.AddRequest(sender.Id);
        service.FriendRequestReceived.Invoke(sender);
    }

    [Event("onRevokeFriendshipRequest")]
    public void OnRevokeFriendshipRequest(string playerId)
    {
        service.FriendRequestRevoked.Invoke(playerId);
        service.RemoveRequest(playerId);
    }

    async Task<Friend> Read(Protobuf.PlayerFriend record)
    {
        Friend friend = service.Mapper.ToModel(record);
        await avatars.LoadAvatar(friend);
        return friend;
    }
}
