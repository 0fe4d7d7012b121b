using System.Globalization;

namespace Quorvane.Zandrove.Websocket;

/// <summary>How one kind of thing stands on the market.</summary>
/// <param name="PurchasePrice">The most that an open request offers; 0 without one.</param>
/// <param name="PurchaseCount">How many requests are open.</param>
/// <param name="SalePrice">The least that an offer asks for; 0 without one.</param>
/// <param name="SaleCount">How many are for sale.</param>
public sealed record MarketItemText(int Definition, decimal PurchasePrice, int PurchaseCount, decimal SalePrice, int SaleCount)
{
    const char Separator = ';';

    public string Write() => RecordText.Join(
        Separator, Text(Definition), MoneyText.Of(PurchasePrice), Text(PurchaseCount), MoneyText.Of(SalePrice), Text(SaleCount));

    public static MarketItemText Read(string record)
    {
        var fields = new RecordReader(Separator, record);
        return new MarketItemText(fields.Number(), fields.Money(), fields.Number(), fields.Money(), fields.Number());
    }

    static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
}
