namespace Quorvane.Zandrove.Friends;

/// <summary>What a lobby's owner has chosen to play.</summary>
/// <param name="GameModeName">One of <see cref="GameModeNames"/>.</param>
/// <param name="LevelNames">None for any level of the mode.</param>
public sealed record LobbyOptions(string GameModeName, string[] LevelNames);
