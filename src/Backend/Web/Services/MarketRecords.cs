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

    /// <param name="seller">The player's record, as all below.</param>
    public static string Of(Sale sale, string seller) => new SaleText(sale.Definition, Text(sale.Id), seller, Gold(sale.Price)).Write();

    public static string Of(SaleWithdrawn news, string seller) => new ClosedRequestText(
        news.Definition, Text(news.Sale.Id), seller, Gold(news.Sale.Price), MarketplaceRequestKind.Sale, MarketplaceTransactionResult.Cancelled, "", news.Time).Write();

    /// <param name="side">Of whom it tells first.</param>
    /// <param name="price">What that side paid, or what came in.</param>
    public static string Of(Trade trade, string player, string other, MarketplaceRequestKind side, long price) => new ClosedRequestText(
        trade.Definition, Text(trade.SaleId), player, Gold(price), side, MarketplaceTransactionResult.SuccessTransaction, other, trade.Time).Write();

    static decimal Gold(long hundredths) => hundredths / 100m;

    static string Text(long id) => id.ToString(CultureInfo.InvariantCulture);
}
