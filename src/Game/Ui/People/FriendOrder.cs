using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;

namespace Quorvane.Zandrove.Friends;

/// <summary>Who is more likely to play is the greater one. Lists show friends in descending order.</summary>
public sealed class FriendOrder : IComparer<Friend>
{
    public static FriendOrder Instance { get; } = new();

    public int Compare(Friend? x, Friend? y)
    {
        if (x == null || y == null)
            return (x == null ? 0 : 1) - (y == null ? 0 : 1);
        int byStatus = Rank(x.OnlineStatus) - Rank(y.OnlineStatus);
        return byStatus != 0 ? byStatus : string.CompareOrdinal(x.Name, y.Name);
    }

    static int Rank(OnlineStatus status) => status switch
    {
        OnlineStatus.StateOnline => int.MaxValue,
        OnlineStatus.StateAway => int.MaxValue - 1,
        _ => (int)status,
    };
}
