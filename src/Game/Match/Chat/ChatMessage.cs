namespace Quorvane.Zandrove.Match;

/// <summary>What somebody said, as they were called and on whose side they stood then.</summary>
public sealed record ChatMessage(string SenderName, Team Team, string Text);
