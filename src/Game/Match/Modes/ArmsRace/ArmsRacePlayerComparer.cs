using Quorvane.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>Better players are greater: the higher level, then who was there first.</summary>
public sealed class ArmsRacePlayerComparer : IComparer<RelayPlayer>
{
    public int Compare(RelayPlayer? x, RelayPlayer? y)
    {
        int byLevel = x!.GetLevel().CompareTo(y!.GetLevel());
        return byLevel != 0 ? byLevel : y!.GetLevelTime().CompareTo(x!.GetLevelTime());
    }
}
