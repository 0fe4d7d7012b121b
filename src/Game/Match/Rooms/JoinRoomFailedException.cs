using Quorvane.Relay;

namespace Quorvane.Zandrove.Relay;

/// <summary>The relay refused to let this player into a room, or found none for them.</summary>
/// <param name="errorCode">One of <see cref="RoomErrorCode"/>.</param>
public sealed class JoinRoomFailedException(short errorCode, string errorMessage)
    : RoomOperationException($"Joining the room failed with code {errorCode}: {errorMessage}")
{
    public short ErrorCode => errorCode;

    public string ErrorMessage => errorMessage;
}
