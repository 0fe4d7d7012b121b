namespace Quorvane.RelayServer;

/// <summary>A room's name is its own among the users who can meet each other.</summary>
readonly record struct RoomKey(string Scope, string Name);
