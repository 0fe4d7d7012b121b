namespace Quorvane.Vorn;

/// <summary>One line of a lobby's chat.</summary>
public sealed class LobbyChatMessage(string senderId, string text, long time)
{
    public string SenderId { get; internal set; } = senderId;
    public string Text { get; internal set; } = text;

    /// <summary>Milliseconds since the year 1 on the local clock, unlike every other time here.</summary>
    public long Time { get; internal set; } = time;
}
