using Quorvane.Vorn.Friends;

namespace Quorvane.Zandrove.Websocket;

/// <summary>Something happened in the own lobby.</summary>
/// <param name="Player">Whom it concerns.</param>
/// <param name="Actor">Who did it, where that is somebody else.</param>
public sealed record LobbyEvent(LobbyEventKind Kind, Friend Player, Friend? Actor);
