using System.Globalization;

namespace Quorvane.Zandrove.Websocket;

/// <summary>A thing that somebody owns.</summary>
/// <param name="Definition">The number of its kind in the catalogue.</param>
/// <param name="State">0, 1 (worn) or 2 (new).</param>
public sealed record ItemText(int Id, int Definition, int State, int Quantity = 1)
{
    const char Separator = ';';

    /// <summary>A quantity of one isn't written.</summary>
    public string Write() => Quantity == 1
        ? RecordText.Join(Separator, Text(Id), Text(Definition), Text(State))
        : RecordText.Join(Separator, Text(Id), Text(Definition), Text(State), Text(Quantity));

    public static ItemText Read(string record)
    {
        var fields = new RecordReader(Separator, record);
        return new ItemText(fields.Number(), fields.Number(), fields.Number(), fields.HasMore ? fields.Number() : 1);
    }

    static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
}
