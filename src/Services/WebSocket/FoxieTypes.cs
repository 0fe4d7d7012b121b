namespace Quorvane.Zandrove.Websocket;

/// <summary>The kinds of messages, as both ends write them.</summary>
public static class FoxieTypes
{
    /// <summary>A message with nothing but a list under this key holds several, which the game has gathered.</summary>
    public const string BatchKey = "";

    /// <summary>The server's way to send several: tables under the keys 0, 1, 2 and so on. A request id outside them belongs to <see cref="AnswerInBatch"/>.</summary>
    public const string Batch = "batch";

    public const string AnswerInBatch = "0";

    // What the game sends.
    public const string LogIn = "logIn";
    public const string RoomNotice = "roomNotice";
    public const string AwayNotice = "awayNotice";
    public const string CheckRoom = "checkRoom";
    public const string CheckRemoval = "checkRemoval";
    public const string PlayerStats = "playerStats";
    public const string MatchExperience = "matchExperience";
    public const string MatchReward = "matchReward";
    public const string MatchChat = "matchChat";
    public const string Rename = "rename";
    public const string SetPicture = "setPicture";
    public const string ClaimMedal = "claimMedal";
    public const string ClaimAssistanceMedal = "claimAssistanceMedal";
    public const string SetItemState = "setItemState";
    public const string BuyItems = "buyItems";
    public const string OpenCase = "openCase";
    public const string CraftItems = "craftItems";

    /// <summary>For <see cref="CraftItems"/>: as many things become a better one.</summary>
    public const int ThingsForCraft = 10;

    public const string SellItem = "sellItem";
    public const string ExchangeGold = "exchangeGold";
    public const string RedeemCode = "redeemCode";
    public const string GetFriends = "getFriends";
    public const string SearchPlayers = "searchPlayers";
    public const string AddFriend = "addFriend";
    public const string IgnoreFriend = "ignoreFriend";
    public const string SendMessage = "sendMessage";
    public const string GetMessages = "getMessages";
    public const string GetConversations = "getConversations";
    public const string MarkRead = "markRead";
    public const string CreateLobby = "createLobby";
    public const string JoinLobby = "joinLobby";
    public const string LeaveLobby = "leaveLobby";
    public const string InviteToLobby = "inviteToLobby";
    public const string RevokeLobbyInvite = "revokeLobbyInvite";
    public const string RejectLobbyInvite = "rejectLobbyInvite";
    public const string KickFromLobby = "kickFromLobby";
    public const string SetLobbyProperty = "setLobbyProperty";
    public const string LobbyChat = "lobbyChat";
    public const string PublishRoom = "publishRoom";
    public const string WatchMarket = "watchMarket";

    /// <summary>For <see cref="WatchMarket"/>: the list of everything. No kind of thing has this number.</summary>
    public const int WholeMarket = 1;

    public const string GetMarket = "getMarket";
    public const string GetMarketItem = "getMarketItem";
    public const string GetPurchaseRequest = "getPurchaseRequest";
    public const string GetSales = "getSales";
    public const string GetOwnRequests = "getOwnRequests";
    public const string GetClosedRequests = "getClosedRequests";
    public const string OpenSale = "openSale";
    public const string BuySale = "buySale";
    public const string CloseSale = "closeSale";
    public const string OpenPurchase = "openPurchase";
    public const string ClosePurchase = "closePurchase";

    // What the server sends by itself: a handler of the game, and its method.
    public const string Catalogue = "Main_catalogue";
    public const string Profile = "Main_profile";

    /// <summary>The server closes in some minutes.</summary>
    public const string Announcement = "Main_message";

    public const string InventoryUpdate = "Inventory_update";
    public const string FriendUpdate = "ZurFriendsHandler_update";
    public const string FriendNotice = "ZurFriendsHandler_notice";
    public const string ChatMessage = "ZurChatHandler_message";
    public const string LobbyUpdate = "ZurLobbyHandler_update";
    public const string LobbyRoom = "ZurLobbyHandler_room";
    public const string LobbyEvent = "ZurLobbyHandler_event";

    /// <summary>Its kind is a <see cref="MarketChange"/>.</summary>
    public const string MarketUpdate = "ZurMarketHandler_update";

    /// <summary>A <see cref="PurchaseText"/> of the player's own.</summary>
    public const string MarketPurchase = "ZurMarketHandler_purchase";

    public const string MatchChatMessage = "Game_chat";
    public const string RemovePlayer = "Game_remove";
}
