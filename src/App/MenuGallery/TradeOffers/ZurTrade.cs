using Quorvane.Vorn;
using Quorvane.Vorn.Friends;

namespace Quorvane.Zandrove.App.MenuGallery.TradeOffers;

/// <summary>Things of two players that are to change hands, without money.</summary>
/// <param name="IncomingItems">What the friend gives.</param>
/// <param name="OutgoingItems">What the friend gets.</param>
sealed record ZurTrade(InventoryItem[] IncomingItems, InventoryItem[] OutgoingItems, Friend Friend);
