namespace Quorvane.Zandrove.Relay;

/// <summary>A request to the relay failed in a way that its caller can meet: try again, choose another room, tell the player.</summary>
public class RoomOperationException : Exception
{
    public RoomOperationException()
    {
    }

    public RoomOperationException(string message)
        : base(message)
    {
    }
}
