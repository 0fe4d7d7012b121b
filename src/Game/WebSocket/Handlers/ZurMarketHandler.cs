using Quorvane.Zandrove.Marketplace;

namespace Quorvane.Zandrove.Websocket.Handlers;

/// <summary>Changes of the market, for whoever watches it.</summary>
sealed class ZurMarketHandler(FoxieVorn services) : ZurHandler
{
    const int Summary = 0;
    const int Sale = 1;
    const int Closed = 2;

    public override void Handle(string method, FoxieMessage message)
    {
        if (message.FindText("record") is not { } record)
            return;
        if (method == "purchase")
            services.OwnRequestOpened.Invoke(FoxieVorn.ParsePurchaseRequest(record));
        if (method != "update")
            return;

        switch (message.FindNumber("kind"))
        {
            case Summary:
                services.MarketItemUpdated.Invoke(FoxieVorn.ParseTrade(record));
                break;
            case Sale:
                OpenMarketplaceRequest sale = FoxieVorn.ParseSaleRequest(record);
                if (sale.Requester is { } seller && services.IsOwnPlayer(seller))
                    services.OwnRequestOpened.Invoke(sale);
                services.SaleOpened.Invoke(sale);
                break;
            case Closed:
                ClosedMarketplaceRequest closed = FoxieVorn.ParseClosedRequest(record);
                if (closed.Requester is { } requester && services.IsOwnPlayer(requester) || closed.Counterparty is { } other && services.IsOwnPlayer(other))
                    services.TransactionFinished.Invoke(closed);
                services.RequestClosed.Invoke(closed);
                break;
        }
    }
}
