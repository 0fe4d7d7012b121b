using Quorvane.Engine;
using Quorvane.Zandrove.Match;

namespace Quorvane.Zandrove.Friends;

/// <summary>What players do together before and after matches. Here is the way into a match, alone or with a lobby, and back to the menu.</summary>
public static partial class LobbyActions
{
    /// <summary>The player leaves a match for something else, and was asked already: the menu has nothing to tell or to ask.</summary>
    static readonly Slot<bool> GoesOn = new();

    /// <summary>From the room that this client is in.</summary>
    public static void EnterMatch() => Enter().Forget();

    /// <summary>The scene of the match is bare by now, and a dialog would go with it: <see cref="SceneNames.Main"/> tells and asks.</summary>
    public static void OnMatchExit(bool finished, string? error, bool isLost)
    {
        if (!GoesOn.Value)
            new MatchExit(finished, error, isLost).Note();
        GoesOn.Value = false;
        World.Current.Scenes.Load(SceneNames.Main);
    }

    static async Task Enter() => GameManager.LoadMatch(await PlayerIdentity.LoadOwn(), OnMatchExit);
}
