namespace Quorvane.Backend;

/// <summary>A thing went from one player to another.</summary>
/// <param name="SaleId">0 when it met a request at once, so that nobody saw it on sale.</param>
/// <param name="Price">What the buyer paid.</param>
/// <param name="Commission">What of it the seller didn't get.</param>
public sealed record Trade(long SaleId, int Definition, string SellerId, string BuyerId, long Price, long Commission, long Time)
{
    public long Net => Price - Commission;
}
