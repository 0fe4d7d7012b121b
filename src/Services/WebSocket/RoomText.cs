namespace Quorvane.Zandrove.Websocket;

/// <summary>How messages name a room of the relay: its region, then its name.</summary>
public static class RoomText
{
    const char Separator = '%';

    public static string Of(string region, string name) => RecordText.Join(Separator, region, name);

    /// <summary>Null when the text names no room.</summary>
    public static (string Region, string Name)? Read(string text) =>
        RecordText.Split(Separator, text) is [var region, { Length: > 0 } name] ? (region, name) : null;
}
