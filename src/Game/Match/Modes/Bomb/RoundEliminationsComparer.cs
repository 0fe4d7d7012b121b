using Quorvane.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>Who has done more in this round is greater: kills, then assists.</summary>
public sealed class RoundEliminationsComparer : IComparer<RelayPlayer>
{
    public int Compare(RelayPlayer? x, RelayPlayer? y) => Achievement(x!).CompareTo(Achievement(y!));

    /// <summary>The number decides between equals, so that there is always one.</summary>
    static (int Kills, int Assists, int Number) Achievement(RelayPlayer player) =>
        (player.GetRoundKills(), player.GetRoundAssists(), player.ActorNumber);
}
