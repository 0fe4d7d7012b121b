using System.Globalization;
using Quorvane.Vorn.Player;

namespace Quorvane.Zandrove.Websocket;

/// <summary>A player, as everybody else may see them.</summary>
/// <param name="Avatar">Empty without a picture.</param>
/// <param name="LobbyId">Empty while they are in none.</param>
/// <param name="Room">The match that they are in, as <see cref="RoomText"/> writes it; empty while they are in none.</param>
/// <param name="IsOpen">Others may come into that lobby, or into that match.</param>
public sealed record PlayerText(OnlineStatus Status, string Id, string Name, string Avatar, string LobbyId, string Room, bool IsOpen = true)
{
    const char Separator = ';';

    public string Write() =>
        RecordText.Join(Separator, ((int)Status).ToString(CultureInfo.InvariantCulture), Id, Name, Avatar, LobbyId, Room, IsOpen ? "1" : "0");

    /// <summary>Whether a record is about a player, without reading all of it.</summary>
    public static bool IsOf(string record, string id)
    {
        int start = record.IndexOf(Separator, StringComparison.Ordinal) + 1;
        return start > 0 && record.AsSpan(start).StartsWith(id) && record.Length > start + id.Length && record[start + id.Length] == Separator;
    }

    public static PlayerText Read(string record)
    {
        var fields = new RecordReader(Separator, record);
        return new PlayerText((OnlineStatus)fields.Number(), fields.Text(), fields.Text(), fields.Text(), fields.Text(), fields.Text(), !fields.HasMore || fields.Number() != 0);
    }
}
