using System.Globalization;

namespace Quorvane.Zandrove.Websocket;

/// <summary>An offer on the market, of one thing.</summary>
/// <param name="Seller">A <see cref="PlayerText"/>; it may be of nobody, when the account is gone.</param>
public sealed record SaleText(int Definition, string Id, string Seller, decimal Price)
{
    const char Separator = '%';

    public string Write() => RecordText.Join(Separator, Definition.ToString(CultureInfo.InvariantCulture), Id, Seller, MoneyText.Of(Price));

    public static SaleText Read(string record)
    {
        var fields = new RecordReader(Separator, record);
        return new SaleText(fields.Number(), fields.Text(), fields.Text(), fields.Money());
    }
}
