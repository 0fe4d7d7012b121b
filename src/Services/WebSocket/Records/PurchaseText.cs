using System.Globalization;

namespace Quorvane.Zandrove.Websocket;

/// <summary>What the player would buy of one kind of thing.</summary>
/// <param name="Price">For each.</param>
/// <param name="Count">How many are still wanted; 0 when there is no such request, or none any more.</param>
public sealed record PurchaseText(int Definition, decimal Price, int Count)
{
    const char Separator = ';';

    public string Write() => RecordText.Join(
        Separator, Definition.ToString(CultureInfo.InvariantCulture), MoneyText.Of(Price), Count.ToString(CultureInfo.InvariantCulture));

    public static PurchaseText Read(string record)
    {
        var fields = new RecordReader(Separator, record);
        return new PurchaseText(fields.Number(), fields.Money(), fields.Number());
    }
}
