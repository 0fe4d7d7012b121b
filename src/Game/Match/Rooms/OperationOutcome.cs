namespace Quorvane.Zandrove.Relay;

/// <summary>How a request to the relay ended.</summary>
public sealed class OperationOutcome
{
    /// <summary>A success.</summary>
    public OperationOutcome() => Succeeded = true;

    /// <summary>A failure.</summary>
    public OperationOutcome(Exception error)
    {
        ArgumentNullException.ThrowIfNull(error);
        Error = error;
    }

    public bool Succeeded { get; }

    public Exception? Error { get; }
}
