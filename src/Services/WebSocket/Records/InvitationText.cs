/*
 * Turns an invitation into one flat record and back, the inviter's own record nested in the
 * middle.
 */
using System.Globalization;

namespace Quorvane.Zandrove.Websocket;

/// <summary>An invitation that waits for the player's answer.</summary>
/// <param name="Time">Milliseconds since 1970, UTC.</param>
public sealed record InvitationText(string LobbyId, PlayerText Inviter, long Time)
{
    const char Separator = '%';

    public string Write() => RecordText.Join(Separator, LobbyId, Inviter.Write(), Time.ToString(CultureInfo.InvariantCulture));

    public static InvitationText Read(string record)
    {
        var fields = new RecordReader(Separator, record);
        // Arguments are evaluated from left to right and each takes the next field, so their order
        // must match Write's.
        return new InvitationText(fields.Text(), PlayerText.Read(fields.Text()), fields.Time());
    }
}
