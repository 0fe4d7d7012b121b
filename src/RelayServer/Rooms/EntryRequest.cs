using Quorvane.Relay;

namespace Quorvane.RelayServer;

/// <summary>What every way into a room begins with: who else will come, and the player's own table.</summary>
readonly struct EntryRequest
{
    public EntryRequest(ref WireReader reader)
    {
        ExpectedUsers = reader.Texts(Limits.ExpectedUsers, Limits.NameBytes);
        int start = reader.Position;
        Properties = WireValue.ReadTable(ref reader);
        IsSound = reader.Position - start <= Limits.TableBytes && Room.IsSoundPlayerTable(Properties);
    }

    public string[] ExpectedUsers { get; }

    public PropertyTable Properties { get; }

    public bool IsSound { get; }
}
