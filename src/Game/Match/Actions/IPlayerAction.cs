using Quorvane.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>Something that one can do with another player. It remembers nothing.</summary>
public interface IPlayerAction
{
    PlayerActionType Type { get; }

    string Title { get; }

    Task ExecuteAsync(RelayPlayer player);

    /// <summary>Whether it makes sense for this player now.</summary>
    bool IsAvailable(RelayPlayer player);
}
