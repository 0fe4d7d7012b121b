using Quorvane.Relay;

namespace Quorvane.Zandrove.Relay;

/// <summary>The relay refused to create a room.</summary>
/// <param name="errorCode">One of <see cref="RoomErrorCode"/>.</param>
public sealed class CreateRoomFailedException(short errorCode, string errorMessage) : RoomOperationException
{
    public short ErrorCode => errorCode;

    public string ErrorMessage => errorMessage;
}
