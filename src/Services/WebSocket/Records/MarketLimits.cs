namespace Quorvane.Zandrove.Websocket;

/// <summary>
/// What prices may be, and what a sale costs its seller. The server has it from its data and sends it with the catalogue, so both ends
/// reckon the same.
/// </summary>
/// <param name="CommissionRate">The share of the price that the seller doesn't get.</param>
/// <param name="LeastCommission">Of one sale.</param>
/// <param name="MostPrice">All prices lie below it.</param>
/// <param name="MostWanted">How many of one thing a player can ask for.</param>
public sealed record MarketLimits(decimal CommissionRate, decimal LeastCommission, decimal MostPrice, int MostWanted)
{
    const int Decimals = 2;
    const decimal Hundredth = 0.01m;

    public decimal LowestPrice => LeastCommission + Hundredth;

    public decimal HighestPrice => MostPrice - Hundredth;

    /// <summary>Whether one can sell and buy at this price. Something must be left for the seller.</summary>
    public bool IsPrice(decimal price) => price > LeastCommission && price < MostPrice && price == decimal.Round(price, Decimals) && NetOf(price) > 0;

    public decimal CommissionOf(decimal price) => Math.Max(decimal.Round(CommissionRate * price, Decimals), LeastCommission);

    /// <param name="textOf">Gives the catalogue's entry of a name.</param>
    /// <exception cref="FormatException">The server has told nothing of a market.</exception>
    public static MarketLimits Read(Func<string, string> textOf) => new(
        MoneyText.Read(textOf(CatalogueKeys.CommissionRate)),
        MoneyText.Read(textOf(CatalogueKeys.LeastCommission)),
        MoneyText.Read(textOf(CatalogueKeys.MostPrice)),
        (int)MoneyText.Read(textOf(CatalogueKeys.MostWanted)));

    /// <summary>As entries of the catalogue.</summary>
    public void AddTo(FoxieMessage catalogue)
    {
        catalogue[CatalogueKeys.CommissionRate] = MoneyText.Of(CommissionRate);
        catalogue[CatalogueKeys.LeastCommission] = MoneyText.Of(LeastCommission);
        catalogue[CatalogueKeys.MostPrice] = MoneyText.Of(MostPrice);
        catalogue[CatalogueKeys.MostWanted] = MoneyText.Of(MostWanted);
    }

    /// <summary>What the seller gets.</summary>
    public decimal NetOf(decimal price) => price - CommissionOf(price);
}
