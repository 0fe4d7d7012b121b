/*
 * Holds the fixed player of the gallery with a list of friends, and builds the profile message
 * that a page logs in with. Make returns a new message at each call and changes friends only on
 * copies, so callers may overwrite its entries, as the pages do for items, statistics and lobby.
 * Player gives one person's record by name.
 */
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.MenuGallery;

/// <summary>Anna, her friends, and what she owns.</summary>
static class InventedProfile
{
    public const string Own = "10000001";

    static readonly PlayerText Anna = new(OnlineStatus.StateOnline, Own, "Anna", "fox", "", "");

    /// <summary>
    /// PeoplePages writes out the numbers of Clara, David and Greta, so a change here has to be
    /// made there too.
    /// </summary>
    static readonly PlayerText[] Friends =
    [
        new(OnlineStatus.StateOnline, "10000002", "Clara", "owl", "", RoomText.Of("eu", GameModeNames.Defuse)),
        new(OnlineStatus.StateOnline, "10000003", "David", "wolf", "another", ""),
        new(OnlineStatus.StateOnline, "10000004", "Greta", "panda", "", ""),
        new(OnlineStatus.StateAway, "10000005", "Felix", "tiger", "", ""),
        new(OnlineStatus.StateOffline, "10000021", "Vesna", "", "", ""),
        new(OnlineStatus.StateOffline, "10000006", "Emma", "cat", "", ""),
        new(OnlineStatus.StateOffline, "10000007", "Henry", "frog", "", ""),
        new(OnlineStatus.StateOffline, "10000008", "Boris", "bear", "", ""),
    ];

    /// <summary>
    /// Anna is compared first because she isn't among Friends. An unknown name throws, so a
    /// misspelt one shows when its page opens.
    /// </summary>
    public static PlayerText Player(string name) => name == Anna.Name ? Anna : Array.Find(Friends, friend => friend.Name == name)
        ?? throw new ArgumentException($"Nobody invented is called {name}.");

    /// <param name="inLobby">Names of those who are in the player's lobby.</param>
    public static FoxieMessage Make(params string[] inLobby) => new()
    {
        [ProfileKeys.Id] = Own,
        [ProfileKeys.Name] = Anna.Name,
        [ProfileKeys.Avatar] = Anna.Avatar,
        [ProfileKeys.Friends] = Friends.Select(friend => (inLobby.Contains(friend.Name) ? friend with { LobbyId = "lobby", Room = "" } : friend).Write()),
        [ProfileKeys.FriendRequests] = 2,
        [ProfileKeys.Unread] = 3,
        [ProfileKeys.Lobby] = null,
        [ProfileKeys.Inventory] = new FoxieMessage { [ProfileKeys.Items] = Array.Empty<string>(), [ProfileKeys.Balances] = new[] { "2480", "615" } },
    };
}
