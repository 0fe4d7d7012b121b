namespace Quorvane.Zandrove.Friends;

/// <summary>See <see cref="LobbyWay"/>.</summary>
enum LobbyStep
{
    Resting,

    /// <summary>The server has been asked to let others in again.</summary>
    Opening,

    /// <summary>This client owns the lobby, and looks for a match or waits in one for the others' call.</summary>
    Searching,

    /// <summary>The owner has found a match, and this client is joining it.</summary>
    Following,

    /// <summary>The match is being loaded: nothing leads back but its end.</summary>
    Going,
}
