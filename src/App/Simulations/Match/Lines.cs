namespace Quorvane.Zandrove.App.Simulations.Match;

/// <summary>What connects a player with the others.</summary>
[Flags]
enum Lines
{
    None = 0,
    Match = 1,
    Services = 2,
    Both = Match | Services,
}
