using Quorvane.Vorn.Friends;

namespace Quorvane.Zandrove.Friends;

/// <summary>Carries out one <see cref="FriendAction"/>. It remembers nothing: what applies follows from the profile and the player's record.</summary>
public interface FriendActionHandler
{
    FriendAction Id { get; }

    /// <summary>In the current language.</summary>
    string Label { get; }

    /// <summary>What stands on a button beside the player, where there is little room.</summary>
    string ShortLabelFor(Friend friend) => Label;

    /// <summary>Tells the player itself what went wrong.</summary>
    Task Execute(Friend friend);

    /// <summary>Whether it makes sense for this player now.</summary>
    bool IsAvailable(Friend friend);
}
