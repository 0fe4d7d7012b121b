namespace Quorvane.RelayServer;

/// <summary>How bad a line in memory is, in each direction.</summary>
/// <param name="Loss">Share of datagrams that never arrive. Reliable messages come later instead.</param>
/// <param name="Doubled">Share of unreliable datagrams that arrive twice.</param>
public sealed record LineQuality(double MinDelaySeconds, double MaxDelaySeconds, double Loss, double Doubled = 0)
{
    public static LineQuality Perfect { get; } = new(0, 0, 0);
}
