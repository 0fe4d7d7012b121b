namespace Quorvane.Vorn;

/// <param name="Flag">Set for events logged with <see cref="AnalyticsService.LogEvent"/>.</param>
public sealed record AnalyticsEvent(string EventName, string Detail, int Value, bool Flag);
