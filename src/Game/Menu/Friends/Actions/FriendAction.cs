namespace Quorvane.Zandrove.Friends;

/// <summary>What can be done with another player, from the menus.</summary>
public enum FriendAction
{
    /// <summary>Asks for a friendship, or accepts the one that the other player asked for.</summary>
    AddFriend = 0,

    RemoveFriend = 1,

    /// <summary>Withdraws the own request.</summary>
    RevokeFriend = 2,

    /// <summary>Refuses the other player's request.</summary>
    IgnoreFriend = 3,

    BlockFriend = 4,
    UnblockFriend = 5,
    InviteFriendToLobby = 6,
    JoinGameOrLobby = 7,
    KickLobbyMember = 8,
    RevokeLobbyInvite = 9,
    SendMessage = 10,
}
