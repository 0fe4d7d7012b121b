namespace Quorvane.Backend;

/// <summary>One thing that a player sells. Prices on the market are in hundredths of gold.</summary>
public sealed record Sale(long Id, string SellerId, int Definition, long Price);
