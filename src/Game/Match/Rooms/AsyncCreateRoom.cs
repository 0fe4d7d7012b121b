/*
 * Asks the relay for a new room and returns the task from Finish, which the callbacks below
 * settle.
 */
using Quorvane.Relay;

namespace Quorvane.Zandrove.Relay;

/// <summary>Creates a room and enters it.</summary>
public sealed class AsyncCreateRoom : AsyncOperation<AsyncCreateRoom>
{
    public Task CreateRoom(string roomName, RoomOptions roomOptions, TypedLobby typedLobby, string[]? expectedUsers)
    {
        if (!Client.CreateRoom(roomName, roomOptions, typedLobby, expectedUsers))
            Refuse("Creating a room was refused");
        return Finish();
    }

    /// <summary>
    /// Success is tied to entering the room, not to its mere creation.
    /// </summary>
    public override void OnJoinedRoom() => Succeed();

    public override void OnCreateRoomFailed(short code, string message) => Fail(new CreateRoomFailedException(code, message));
}
