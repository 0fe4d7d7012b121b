using System.Globalization;
using Quorvane.Zandrove.Marketplace;

namespace Quorvane.Zandrove.Websocket;

/// <summary>An offer on the market, or a request for something, that has come to its end.</summary>
/// <param name="Requester">A <see cref="PlayerText"/>; it may be of nobody, when the account is gone.</param>
/// <param name="Price">What the reader's own side paid, or what came in.</param>
/// <param name="Counterparty">The other player's record; empty without one.</param>
/// <param name="Time">Milliseconds since 1970, UTC.</param>
public sealed record ClosedRequestText(
    int Definition,
    string Id,
    string Requester,
    decimal Price,
    MarketplaceRequestKind Kind,
    MarketplaceTransactionResult Result,
    string Counterparty,
    long Time)
{
    const char Separator = '%';

    public string Write() => RecordText.Join(
        Separator, Text(Definition), Id, Requester, MoneyText.Of(Price), Text((int)Kind), Text((int)Result), Counterparty, Text(Time));

    public static ClosedRequestText Read(string record)
    {
        var fields = new RecordReader(Separator, record);
        return new ClosedRequestText(
            fields.Number(),
            fields.Text(),
            fields.Text(),
            fields.Money(),
            (MarketplaceRequestKind)fields.Number(),
            (MarketplaceTransactionResult)fields.Number(),
            fields.Text(),
            fields.Time());
    }

    static string Text(long number) => number.ToString(CultureInfo.InvariantCulture);
}
