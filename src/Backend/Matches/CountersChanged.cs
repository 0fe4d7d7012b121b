namespace Quorvane.Backend;

/// <summary>What the server counts for a player is no longer what it was.</summary>
public sealed record CountersChanged(string PlayerId) : Notice([PlayerId]);
