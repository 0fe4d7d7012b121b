namespace Quorvane.Vorn.Player;

/// <summary>The realtime room of a match: whoever joins it connects to the region and enters the room by its name.</summary>
public sealed class VornRelayGame(string region, string roomName, string gameVersion)
{
    public string Region { get; internal set; } = region;
    public string RoomName { get; internal set; } = roomName;
    public string GameVersion { get; internal set; } = gameVersion;
    public Dictionary<string, string> Properties { get; internal set; } = [];
}
