/*
 * Reads from a message what the creator of a room wants and keeps it unchanged. The constructor's
 * statements follow the order of the fields in the message, so they can only be moved together
 * with the code that writes them.
 */
using Quorvane.Relay;

namespace Quorvane.RelayServer;

/// <summary>What the creator of a room asks for.</summary>
sealed class RoomSetup
{
    const int MaxPlayerTimeToLiveMilliseconds = 120_000;

    public RoomSetup(ref WireReader reader)
    {
        Lobby = new TypedLobby(reader.Text(Limits.NameBytes), (LobbyType)reader.Byte());
        IsOpen = reader.Bool();
        IsVisible = reader.Bool();
        IsPrivate = reader.Bool();
        MaxPlayers = reader.Byte();
        // Cut while still unsigned, so that the cast cannot make a huge number negative:
        // 4,000,000,000 becomes 120,000.
        PlayerTimeToLiveMilliseconds = (int)Math.Min(reader.UInt(), MaxPlayerTimeToLiveMilliseconds);
        PublishUserId = reader.Bool();
        SearchableKeys = reader.Texts(Limits.LobbyKeys, Limits.NameBytes);
        int start = reader.Position;
        Properties = WireValue.ReadTable(ref reader);
        // Measures the bytes that the table took up in the message, so it can only be tested after
        // reading.
        if (reader.Position - start > Limits.TableBytes)
            reader.Fail();
    }

    public TypedLobby Lobby { get; }

    public bool IsOpen { get; }

    public bool IsVisible { get; }

    public bool IsPrivate { get; }

    public byte MaxPlayers { get; }

    public int PlayerTimeToLiveMilliseconds { get; }

    public bool PublishUserId { get; }

    public string[] SearchableKeys { get; }

    public PropertyTable Properties { get; }
}
