namespace Quorvane.Zandrove.Websocket;

/// <summary>What has happened on the market, for whoever watches it.</summary>
public enum MarketChange
{
    /// <summary>The record is a <see cref="MarketItemText"/>.</summary>
    Summary = 0,

    /// <summary>The record is a <see cref="SaleText"/>.</summary>
    Sale = 1,

    /// <summary>The record is a <see cref="ClosedRequestText"/>.</summary>
    Closed = 2,
}
