namespace Quorvane.Relay;

/// <summary>
/// Turns the relay's objects into those of the game. The game installs one as <see cref="RelayClient.Objects"/>.
/// Whatever a host throws is logged and stops nothing.
/// </summary>
public interface IObjectHost
{
    /// <summary>
    /// Takes an object for <see cref="RelayObject.Template"/> from the pool. The result becomes <see cref="RelayObject.Instance"/>;
    /// none means that the game shows nothing for it, and the host has said why.
    /// </summary>
    object? Take(RelayObject created);

    /// <summary>Gives the instance back to the pool.</summary>
    void Return(RelayObject destroyed);

    /// <summary>Runs the method that a call names on the object's components.</summary>
    /// <returns>False when they have none that takes these arguments.</returns>
    bool Call(string method, object?[] arguments, MessageInfo info);

    /// <summary>Asks the owner's object for its state. The bytes are copied before this method is called again.</summary>
    /// <returns>False when there is nothing to send at this tick. An empty update is sent.</returns>
    bool WriteStream(RelayObject owned, out ReadOnlySpan<byte> update);

    /// <summary>Hands over another client's state. The bytes are valid during the call only.</summary>
    void ReadStream(RelayObject changed, ReadOnlySpan<byte> update, double time);
}
