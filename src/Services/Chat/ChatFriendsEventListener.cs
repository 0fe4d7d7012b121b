using Quorvane.RpcSupport;
using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;

namespace Quorvane.Vorn;

/// <summary>Shows changes of the friends whom the player has a conversation with; others are ignored.</summary>
[RemoteEventListener("FriendsRemoteEventListener")]
sealed class ChatFriendsEventListener(ChatService service, LocalFileCache avatars)
{
    [Event("onNewFriendshipRequest")]
    public void OnNewFriendshipRequest(Protobuf.PlayerFriend record) => TakeRelation(record);

    [Event("onFriendAdded")]
    public void OnFriendAdded(Protobuf.PlayerFriend record) => TakeRelation(record);

    [Event("onFriendRemoved")]
    public void OnFriendRemoved(string playerId) => DropRelation(playerId);

    [Event("onRevokeFriendshipRequest")]
    public void OnRevokeFriendshipRequest(string playerId) => DropRelation(playerId);

    [Event("onFriendNameChanged")]
    public void OnFriendNameChanged(string playerId, string name) => Change(playerId, friend => friend.Name = name);

    [Event("onPlayerStatusChanged")]
    public void OnPlayerStatusChanged(string playerId, Protobuf.PlayerStatus status) =>
        Change(playerId, friend => friend.Status = PlayerStatusMapper.ToModel(status));

    [Event("onFriendAvatarChanged")]
    public async Task OnFriendAvatarChanged(string playerId, string avatarId)
    {
        if (service.GetChatUser(playerId)?.Friend is { } friend)
        {
            friend.AvatarId = avatarId;
            await avatars.LoadAndStoreAvatar(friend);
            Change(playerId, _ => { });
        }
    }

    void TakeRelation(Protobuf.PlayerFriend record) => Change(
        record.Player?.Id ?? "", friend => friend.RelationshipStatus = FriendMapper.RelationOf(record.RelationshipStatus));

    void DropRelation(string playerId) =>
        Change(playerId, friend => friend.RelationshipStatus = RelationshipStatus.None);

    void Change(string playerId, Action<Friend> change)
    {
        if (service.GetChatUser(playerId) is not { Friend: { } friend } conversation)
            return;

        change(friend);
        service.ChatUserFriendChanged.Invoke(new ChatUserChange(conversation));
    }
}
