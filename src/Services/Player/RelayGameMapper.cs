namespace Quorvane.Vorn.Player;

static class RelayGameMapper
{
    public static VornRelayGame? ToModel(Protobuf.RelayGame? message) => message is null
        ? null
        : new VornRelayGame(message.Region, message.RoomName, message.GameVersion)
        {
            Properties = new Dictionary<string, string>(message.Properties),
        };

    /// <summary>The properties stay at home: members only need what finds the room.</summary>
    public static Protobuf.RelayGame ToMessage(VornRelayGame room) => new()
    {
        Region = room.Region,
        RoomName = room.RoomName,
        GameVersion = room.GameVersion,
    };
}
