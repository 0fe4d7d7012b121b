namespace Quorvane.Zandrove.Relay;

/// <summary>A component whose state travels to the copies of its object, several times a second, without a promise to arrive.</summary>
public interface IStateStream
{
    /// <summary>On the owner's client. The bytes are copied before the next call.</summary>
    /// <returns>False when there is nothing to send this time.</returns>
    bool WriteState(out ReadOnlySpan<byte> state);

    /// <summary>On the others' clients. The bytes are valid during the call only; they may be wrong on purpose.</summary>
    /// <param name="state">What the owner wrote.</param>
    /// <param name="time">Server time of the writing.</param>
    void ReadState(ReadOnlySpan<byte> state, double time);
}
