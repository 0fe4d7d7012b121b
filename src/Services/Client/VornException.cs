namespace Quorvane.Vorn;

/// <summary>An operation that the services SDK refuses by itself; what the server refuses has types of its own.</summary>
public class VornException : Exception
{
    public VornException(string message)
        : base(message)
    {
    }

    public VornException(string message, Exception innerException)
        : base(message, innerException)
    {
    }
}
