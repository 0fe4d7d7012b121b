using Quorvane.Vorn.Friends;

namespace Quorvane.Zandrove.Friends;

/// <summary>A screen whose rows change with what is done there.</summary>
public interface FriendActionListener
{
    /// <summary>It has ended, whatever came of it.</summary>
    void OnActionExecuted(FriendAction action, Friend friend);
}
