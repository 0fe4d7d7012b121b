namespace Quorvane.Relay;

public enum LobbyType : byte
{
    Default = 0,

    /// <summary>Its rooms are searched with a filter over their searchable properties.</summary>
    SqlLobby = 2,
}

/// <summary>A set of rooms that are searched together. Rooms of another lobby are never found.</summary>
public sealed record TypedLobby(string Name, LobbyType Type)
{
    public static TypedLobby Default { get; } = new("", LobbyType.Default);
}
