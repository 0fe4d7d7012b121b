namespace Quorvane.Zandrove.Websocket;

/// <summary>What the profile holds, by key.</summary>
public static class ProfileKeys
{
    public const string Id = "id";
    public const string Name = "name";
    public const string Avatar = "avatar";

    /// <summary>Signs in to the other services.</summary>
    public const string SignInToken = "signInToken";

    /// <summary>Opens the relay; empty when it lets everybody in.</summary>
    public const string RelayTicket = "relayTicket";

    /// <summary>Records of players. Named like the handler of their changes.</summary>
    public const string Friends = "ZurFriendsHandler";

    /// <summary>How many wait for an answer.</summary>
    public const string FriendRequests = "friendRequests";

    /// <summary>How many messages are new.</summary>
    public const string Unread = "unread";

    /// <summary>Each an <see cref="InvitationText"/>: those into lobbies that wait for an answer.</summary>
    public const string Invitations = "invitations";

    /// <summary>Null while the player is in none. Named like the handler of its changes.</summary>
    public const string Lobby = "ZurLobbyHandler";

    /// <summary>Holds <see cref="Items"/> and <see cref="Balances"/>. Named like the handler of their changes.</summary>
    public const string Inventory = "Inventory";
    public const string Items = "items";

    /// <summary>Coins, then gold, each as <see cref="MoneyText"/> writes it.</summary>
    public const string Balances = "balances";

    public const string Experience = "experience";
    public const string Matches = "matches";
    public const string Kills = "kills";
    public const string Deaths = "deaths";
    public const string Assists = "assists";
    public const string Shots = "shots";
    public const string Hits = "hits";
    public const string Headshots = "headshots";

    /// <summary>From entering matches to leaving them, all together.</summary>
    public const string PlaySeconds = "playSeconds";

    /// <summary>By the gun's number: shots, hits, kills, headshots.</summary>
    public const string Guns = "guns";
}
