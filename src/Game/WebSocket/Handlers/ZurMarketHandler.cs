/*
 * Parses the record of a market message and hands it to the matching event of the services.
 * "purchase" opens an own request, and "update" is sorted further by its kind number. A message
 * without a record does nothing.
 */
namespace Quorvane.Zandrove.Websocket.Handlers;

/// <summary>Changes of the market that the player watches, and what becomes of their own offers and requests.</summary>
sealed class ZurMarketHandler(FoxieVorn services) : ZurHandler
{
    public override void Handle(string method, FoxieMessage message)
    {
        if (message.FindText("record") is not { } record)
            return;
        if (method == "purchase")
            services.OwnRequestOpened.Invoke(FoxieVorn.ParsePurchaseRequest(record));
        if (method != "update")
            return;

        // A missing kind gives null, which matches no case and is ignored, as is a number without
        // a case.
        switch ((MarketChange?)message.FindNumber("kind"))
        {
            case MarketChange.Summary:
                services.MarketItemUpdated.Invoke(FoxieVorn.ParseTrade(record));
                break;
            case MarketChange.Sale:
                services.SaleOpened.Invoke(FoxieVorn.ParseSaleRequest(record));
                break;
            case MarketChange.Closed:
                services.RequestClosed.Invoke(FoxieVorn.ParseClosedRequest(record));
                break;
            // Raises the same event as "purchase", so its listeners get the player's requests of
            // both sides.
            case MarketChange.OwnSale:
                services.OwnRequestOpened.Invoke(FoxieVorn.ParseSaleRequest(record));
                break;
            case MarketChange.OwnClosed:
                services.TransactionFinished.Invoke(FoxieVorn.ParseClosedRequest(record));
                break;
        }
    }
}
