using Quorvane.Zandrove.Marketplace;

namespace Quorvane.Zandrove.Websocket.Handlers;

/// <summary>Changes of the market, for whoever watches it.</summary>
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

        switch ((MarketChange?)message.FindNumber("kind"))
        {
            case MarketChange.Summary:
                services.MarketItemUpdated.Invoke(FoxieVorn.ParseTrade(record));
                break;
            case MarketChange.Sale:
                OpenMarketplaceRequest sale = FoxieVorn.ParseSaleRequest(record);
                if (sale.Requester is { } seller && services.IsOwnPlayer(seller))
                    services.OwnRequestOpened.Invoke(sale);
                services.SaleOpened.Invoke(sale);
                break;
            case MarketChange.Closed:
                ClosedMarketplaceRequest closed = FoxieVorn.ParseClosedRequest(record);
                if (closed.Requester is { } requester && services.IsOwnPlayer(requester) || closed.Counterparty is { } other && services.IsOwnPlayer(other))
                    services.TransactionFinished.Invoke(closed);
                services.RequestClosed.Invoke(closed);
                break;
        }
    }
}
