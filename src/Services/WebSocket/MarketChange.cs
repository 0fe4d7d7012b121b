namespace Quorvane.Zandrove.Websocket;

/// <summary>What has happened on the market: for whoever watches it, and for those who took part.</summary>
public enum MarketChange
{
    /// <summary>The record is a <see cref="MarketItemText"/>.</summary>
    Summary = 0,

    /// <summary>The record is a <see cref="SaleText"/>.</summary>
    Sale = 1,

    /// <summary>The record is a <see cref="ClosedRequestText"/>.</summary>
    Closed = 2,

    /// <summary>The same as <see cref="Sale"/>, for the seller, whatever they watch.</summary>
    OwnSale = 3,

    /// <summary>The same as <see cref="Closed"/>, for each of the two: it begins with them, and the price is their own.</summary>
    OwnClosed = 4,
}
