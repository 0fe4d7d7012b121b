namespace Quorvane.Vorn;

/// <summary>The game server that a lobby plays on. The two extras are carried and never read.</summary>
public sealed class GameServerInfo(string id, string extraText, int extraInt)
{
    public string Id { get; internal set; } = id;
    public string ExtraText { get; internal set; } = extraText;
    public int ExtraInt { get; internal set; } = extraInt;
}
