using System.Globalization;
using Quorvane.Zandrove.Marketplace;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Backend.Web;

/// <summary>The market's records as the flat texts that travel.</summary>
static class MarketRecords
{
    public static string Of(MarketLine line) =>
        new MarketItemText(line.Definition, Gold(line.PurchasePrice), line.PurchaseCount, Gold(line.SalePrice), line.SaleCount).Write();

    public static string Of(Purchase purchase) => new PurchaseText(purchase.Definition, Gold(purchase.Price), purchase.Wanted).Write();

    public static string Of(SaleOpened news) => Of(news.Sale, Records.Of(news.Seller));

    /// <param name="seller">The player's record.</param>
    public static string Of(Sale sale, string seller) => new SaleText(sale.Definition, Text(sale.Id), seller, Gold(sale.Price)).Write();

    public static string Of(SaleWithdrawn news) => new ClosedRequestText(
        news.Definition, Text(news.Sale.Id), Records.Of(news.Seller), Gold(news.Sale.Price), MarketplaceRequestKind.Sale, MarketplaceTransactionResult.Cancelled, "", news.Time).Write();

    /// <summary>As everybody sees it: the price is what the buyer paid.</summary>
    public static string Of(Traded news) => Of(news.Trade, news.Seller, news.Buyer, MarketplaceRequestKind.Sale, news.Trade.Price);

    /// <summary>As one side of the trade sees it: the price is what they paid, or what came in.</summary>
    public static string Of(Trade trade, PlayerRecord seller, PlayerRecord buyer, MarketplaceRequestKind side) => side == MarketplaceRequestKind.Sale
        ? Of(trade, seller, buyer, side, trade.Net)
        : Of(trade, buyer, seller, side, trade.Price);

    static string Of(Trade trade, PlayerRecord player, PlayerRecord other, MarketplaceRequestKind side, long price) => new ClosedRequestText(
        trade.Definition, Text(trade.SaleId), Records.Of(player), Gold(price), side, MarketplaceTransactionResult.SuccessTransaction, Records.Of(other), trade.Time).Write();

    static decimal Gold(long hundredths) => hundredths / 100m;

    static string Text(long id) => id.ToString(CultureInfo.InvariantCulture);
}
