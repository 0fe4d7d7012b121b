namespace Quorvane.Relay;

/// <summary>Whether clients that join later get a call as well.</summary>
public enum CallKeeping : byte
{
    /// <summary>Only who is in the room now gets it.</summary>
    None = 0,

    /// <summary>Kept as long as the object lives, also when the sender leaves.</summary>
    WithObject = 1,

    /// <summary>Kept until the master removes the object's calls with <see cref="RelayClient.RemoveKeptCalls"/>.</summary>
    InRoom = 2,
}
