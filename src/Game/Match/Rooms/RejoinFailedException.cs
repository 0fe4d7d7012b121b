namespace Quorvane.Zandrove.Relay;

/// <summary>There is no room to go back to, or the old connection has not ended yet.</summary>
public sealed class RejoinFailedException : RoomOperationException;
