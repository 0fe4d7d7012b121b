namespace Quorvane.Vorn;

/// <summary>There is no such statistic, or it has another type.</summary>
public sealed class StatsException(string message) : VornException(message);
