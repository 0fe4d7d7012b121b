namespace Quorvane.Backend;

/// <summary>
/// Something happened on the market of one kind of thing. Besides those who took part, whoever watches it hears of it. It says who they are,
/// so that nobody has to look it up for each who is told.
/// </summary>
public abstract record MarketNotice(int Definition, IReadOnlyCollection<string> To) : Notice(To);

public sealed record SaleOpened(Sale Sale, PlayerRecord Seller) : MarketNotice(Sale.Definition, [Sale.SellerId]);

public sealed record SaleWithdrawn(Sale Sale, PlayerRecord Seller, long Time) : MarketNotice(Sale.Definition, [Sale.SellerId]);

/// <summary>A player asks for something, gets one, or doesn't want it any more.</summary>
public sealed record PurchaseChanged(Purchase Purchase) : MarketNotice(Purchase.Definition, [Purchase.BuyerId]);

public sealed record Traded(Trade Trade, PlayerRecord Seller, PlayerRecord Buyer) : MarketNotice(Trade.Definition, [Trade.SellerId, Trade.BuyerId]);
