/*
 * Carries a private message as one flat record and reads it back, with the sender's whole record
 * nested in the first field.
 */
using System.Globalization;

namespace Quorvane.Zandrove.Websocket;

/// <summary>One private message.</summary>
/// <param name="Time">Milliseconds since 1970, UTC.</param>
/// <param name="Id">Newer messages have higher ones.</param>
public sealed record ChatMessageText(PlayerText Sender, string Text, long Time, long Id)
{
    const char Separator = '%';

    /// <summary>
    /// Join puts a backslash before a separator inside a field, so the text 50% travels as 50\% and
    /// stays one field.
    /// </summary>
    public string Write() => RecordText.Join(
        Separator, Sender.Write(), Text, Time.ToString(CultureInfo.InvariantCulture), Id.ToString(CultureInfo.InvariantCulture));

    public static ChatMessageText Read(string record)
    {
        var fields = new RecordReader(Separator, record);
        return new ChatMessageText(PlayerText.Read(fields.Text()), fields.Text(), fields.Time(), fields.Long());
    }
}
