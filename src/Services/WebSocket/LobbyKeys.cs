namespace Quorvane.Zandrove.Websocket;

/// <summary>What the profile's lobby holds, by key. Some of it the owner can set under the same name.</summary>
public static class LobbyKeys
{
    public const string Id = "id";
    public const string Owner = "owner";
    public const string Type = "type";
    public const string Joinable = "joinable";
    public const string GameMode = "gameMode";
    public const string Levels = "levels";

    /// <summary>Where the members play, as <see cref="RoomText"/>; null before the owner has found a match.</summary>
    public const string Room = "room";

    /// <summary>Texts by key: <see cref="GameMode"/>, <see cref="Levels"/> with semicolons between them, and under <see cref="Vorn.Lobby.BadgeKey"/> the medal that a member wears.</summary>
    public const string Data = "data";

    public const string Members = "members";
    public const string Invited = "invited";

    /// <summary>The kind of an event that is about members. Any other is a member's id, and the event is what they say.</summary>
    public const string MemberEvent = "member";
}
