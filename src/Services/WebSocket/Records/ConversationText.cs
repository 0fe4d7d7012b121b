using System.Globalization;

namespace Quorvane.Zandrove.Websocket;

/// <summary>What the player and somebody else have written to each other.</summary>
/// <param name="Unread">How many messages the player hasn't seen.</param>
/// <param name="LastText">Of the newest message, whoever wrote it.</param>
/// <param name="LastTime">The same message's, in milliseconds since 1970, UTC.</param>
public sealed record ConversationText(PlayerText Partner, int Unread, string LastText, long LastTime)
{
    const char Separator = '#';

    public string Write() => RecordText.Join(
        Separator, Partner.Write(), Unread.ToString(CultureInfo.InvariantCulture), LastText, LastTime.ToString(CultureInfo.InvariantCulture));

    public static ConversationText Read(string record)
    {
        var fields = new RecordReader(Separator, record);
        return new ConversationText(PlayerText.Read(fields.Text()), fields.Number(), fields.Text(), fields.Time());
    }
}
