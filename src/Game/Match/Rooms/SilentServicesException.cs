namespace Quorvane.Zandrove.Relay;

/// <summary>The services don't say whether the player may be in a room.</summary>
public sealed class SilentServicesException() : RoomOperationException("The services don't answer.");
