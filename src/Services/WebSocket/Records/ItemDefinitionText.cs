using System.Globalization;
using Quorvane.Vorn;

namespace Quorvane.Zandrove.Websocket;

/// <summary>A kind of thing, as the catalogue has it.</summary>
/// <param name="Collection">Empty when it belongs to none.</param>
/// <param name="Coins">The shop's price in whole coins; 0 when it isn't for sale for them.</param>
/// <param name="Gold">The same in gold.</param>
public sealed record ItemDefinitionText(int Id, string Collection, int Coins, int Gold, ItemRarity Rarity, string Name)
{
    const char Separator = ';';

    public string Write() => RecordText.Join(Separator, Text(Id), Collection, Text(Coins), Text(Gold), Text((int)Rarity), Name);

    public static ItemDefinitionText Read(string record)
    {
        var fields = new RecordReader(Separator, record);
        return new ItemDefinitionText(fields.Number(), fields.Text(), fields.Number(), fields.Number(), (ItemRarity)fields.Number(), fields.Text());
    }

    static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
}
