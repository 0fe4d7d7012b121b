using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Matchmaking;

/// <summary>The room is private and doesn't expect this player.</summary>
public sealed class MatchmakingFailedException : RoomOperationException;
