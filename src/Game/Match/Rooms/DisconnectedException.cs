using Quorvane.Relay;

namespace Quorvane.Zandrove.Relay;

/// <summary>There was no connection, or it broke while a request was running.</summary>
public sealed class DisconnectedException(DisconnectCause cause) : RoomOperationException
{
    /// <summary>Where the relay client connected to last.</summary>
    public string ServerAddress { get; } = RelayNetwork.Client.ServerAddress;

    public ServerKind Server { get; } = RelayNetwork.Client.Server;

    public DisconnectCause Cause => cause;

    public override string Message => $"No connection to the relay at {ServerAddress}: {Cause}.";
}
