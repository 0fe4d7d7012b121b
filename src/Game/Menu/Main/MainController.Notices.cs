/*
 * Turns what the online services report into notices with a click action, and holds the ways into
 * the shop, friends, history and messages that clicks and launches take. StartUp calls
 * ListenToOthers once the sidebar has its tabs, and OnDestroyed calls StopListening. The ways into
 * inventory and friends await Open, which may ask the player about what lies open, and choose a
 * tab only when it returns true.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Marketplace;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Menu;

/// <summary>What others send becomes a notice, and a click on it leads there.</summary>
public sealed partial class MainController
{
    public required NotificationView Notice { get; init; }

    /// <summary>Opens the inventory at the shop.</summary>
    public async Task OpenShop()
    {
        if (InventoryController.Instance is { } inventory && await Open(inventory))
            inventory.ShowShopTab();
    }

    public async Task OpenFriends()
    {
        if (FriendsController.Instance is { } friends && await Open(friends))
            friends.ShowFriendsTab();
    }

    public async Task OpenSearchForPlayers()
    {
        if (FriendsController.Instance is { } friends && await Open(friends))
            friends.ShowFindTab();
    }

    public async Task OpenFriendRequests()
    {
        if (FriendsController.Instance is { } friends && await Open(friends))
            friends.ShowRequestsTab();
    }

    /// <summary>Opens the messages at the conversation with somebody.</summary>
    public async Task OpenConversation(Friend friend)
    {
        if (MessagesController.Instance is not { } messages)
            return;
        // Open would ask the messages themselves to leave and then close them, as they lie above
        // the place. So messages that are open already only change the conversation.
        if (messages.IsOpen)
        {
            messages.OpenConversation(friend);
            return;
        }

        // Set before the await, so that the friend is known while the screen opens.
        messages.PendingFriend = friend;
        await Open(messages);
    }

    public void ShowFriendRequestNotice(Friend friend)
    {
        AudioManager.Instance.PlayMessage();
        Notice.ShowFriendRequest(friend);
        // Runs at the click, not now. Nobody awaits a click, so the task is let go with Forget.
        Notice.SetClickAction(() => OpenFriendRequests().Forget());
    }

    public void ShowNewFriendNotice(Friend friend)
    {
        AudioManager.Instance.PlayMessage();
        Notice.ShowNewFriend(friend);
        Notice.SetClickAction(() => OpenFriends().Forget());
    }

    /// <summary>Whoever reads their messages sees it there.</summary>
    public void ShowChatMessageNotice(Friend sender, string text)
    {
        // Holds for a message from anybody, whichever conversation is open: neither sound nor
        // notice.
        if (MessagesController.Instance is { IsOpen: true })
            return;
        AudioManager.Instance.PlayMessage();
        Notice.ShowMessage(sender, text);
        Notice.SetClickAction(() => OpenConversation(sender).Forget());
    }

    /// <summary>For an invitation that may not interrupt the player. A click asks them.</summary>
    /// <param name="ask">Opens the question.</param>
    public void ShowLobbyInviteNotice(LobbyInvite invite, Action ask)
    {
        Notice.ShowLobbyInvite(invite);
        Notice.SetClickAction(ask);
    }

    /// <summary>Something of the player's was sold, or came in. Nothing else that ends on the market is news.</summary>
    public void ShowMarketplaceNotice(ClosedMarketplaceRequest request)
    {
        ArgumentNullException.ThrowIfNull(request);
        if (request.Result != MarketplaceTransactionResult.SuccessTransaction)
            return;
        // Who stands on the other side of a sale has bought.
        bool isOwnRequest = request.Requester is not { } requester || FoxieVorn.Instance?.IsOwnPlayer(requester) == true;
        // Equal means sold: the player's own sale (true, true), or somebody else's purchase
        // request that the player served (false, false). Somebody else's sale (true, false) means
        // the player bought. A request without a requester counts as the player's own.
        bool hasSold = request.IsSale == isOwnRequest;
        // The other side: the counterparty of an own request, otherwise the requester. Without a
        // name the notice gets an empty text instead of "sold to" with nobody after it.
        string? partner = (isOwnRequest ? request.Counterparty : request.Requester)?.Name;
        string preposition = hasSold ? LocalizedTerms.Marketplace.SoldTo : LocalizedTerms.Marketplace.BoughtFrom;
        Notice.ShowTrade(request.Definition, hasSold ? LocalizedTerms.Marketplace.YouSold : LocalizedTerms.Marketplace.YouBought, partner == null ? "" : $"{preposition} {partner}", request.Price);
        Notice.SetClickAction(() => OpenHistory(hasSold ? MarketplaceRequestKind.Sale : MarketplaceRequestKind.Purchase).Forget());
    }

    async Task OpenHistory(MarketplaceRequestKind kind)
    {
        if (InventoryController.Instance is { } inventory && await Open(inventory))
            inventory.ShowHistory(kind);
    }

    /// <summary>
    /// Without services nothing is added, and the menu works without notices from others.
    /// </summary>
    void ListenToOthers()
    {
        if (FoxieVorn.Instance is not { } services)
            return;
        services.ProfileChanged.Add(ShowOwnFace);
        // StartUp has waited for the profile, so the face is shown now and not only at the next
        // change.
        ShowOwnFace();
        services.FriendRequested.Add(ShowFriendRequestNotice);
        services.FriendAccepted.Add(ShowNewFriendNotice);
        services.ChatMessageReceived.Add(OnChatMessage);
        services.TransactionFinished.Add(ShowMarketplaceNotice);
    }

    /// <summary>
    /// Mirrors ListenToOthers: a handler added there needs its line here, or the services would go
    /// on calling a menu that is destroyed.
    /// </summary>
    void StopListening()
    {
        FoxieVorn.Instance?.ProfileChanged.Remove(ShowOwnFace);
        FoxieVorn.Instance?.FriendRequested.Remove(ShowFriendRequestNotice);
        FoxieVorn.Instance?.FriendAccepted.Remove(ShowNewFriendNotice);
        FoxieVorn.Instance?.ChatMessageReceived.Remove(OnChatMessage);
        FoxieVorn.Instance?.TransactionFinished.Remove(ShowMarketplaceNotice);
    }

    void ShowOwnFace()
    {
        if (FoxieVorn.Instance?.GetOwnPlayer() is { } player)
            Sidebar.ShowOwnFace(player);
    }

    /// <summary>
    /// A message whose sender is missing gives no notice, since a click could lead to no
    /// conversation.
    /// </summary>
    void OnChatMessage(FriendChatMessage message)
    {
        if (message.Sender is { } sender)
            ShowChatMessageNotice(sender, message.Text);
    }
}
