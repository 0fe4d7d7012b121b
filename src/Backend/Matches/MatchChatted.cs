namespace Quorvane.Backend;

/// <summary>Somebody wrote to the players of their match.</summary>
/// <param name="Channel">The game's own: its players decide who of them shows the message.</param>
public sealed record MatchChatted(IReadOnlyCollection<string> To, string SenderId, string Text, int Channel) : Notice(To);
