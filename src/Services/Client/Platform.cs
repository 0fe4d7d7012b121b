namespace Quorvane.Vorn;

/// <summary>What the client runs on, as the services count it. A desktop is <see cref="Unknown"/>.</summary>
public enum Platform
{
    Unknown = 0,
    Android = 1,
    Ios = 2,
}
