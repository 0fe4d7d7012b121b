using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Friends;

/// <summary>What players do together before and after matches. Here is the way into a match, alone or with a lobby, and back to the menu.</summary>
public static partial class LobbyActions
{
    /// <summary>The mode of the match that this player is in, or was in last.</summary>
    static readonly Slot<string> Mode = new();

    /// <summary>With whom the player went into the match. Empty: alone.</summary>
    static readonly Slot<string> LobbyOfMatch = new(static () => "");

    /// <summary>The player leaves a match for something else, and was asked already: the menu has nothing to tell or to ask.</summary>
    static readonly Slot<bool> GoesOn = new();

    /// <summary>From the room that this client is in.</summary>
    public static void EnterMatch()
    {
        Mode.Value = RelayNetwork.Client.Room?.GetGameMode();
        LobbyOfMatch.Value = FoxieVorn.Instance?.GetLobby()?.Id ?? "";
        MenuWorld.Instance?.KeepPicture();
        GameManager.LoadMatch(PlayerIdentity.FindOwn(), OnMatchExit);
    }

    /// <summary>The scene of the match is bare by now, and a dialog would go with it: the menu tells the rest, see <see cref="EndMatch"/>.</summary>
    public static void OnMatchExit(bool finished, string? error, bool isLost)
    {
        if (!GoesOn.Value)
            new MatchExit(finished, error, isLost).Note();
        GoesOn.Value = false;
        World.Current.Scenes.Load(MatchEntry.SceneAfterMatch(SceneNames.Main));
    }

    /// <summary>For the menu, once it stands: what is left to do after a match, if the player comes out of one.</summary>
    public static void EndMatch()
    {
        if (MatchExit.Take() is not { } exit)
            return;
        exit.Tell();
        if (FoxieVorn.Instance is { IsInLobby: true })
        {
            // Who left the others by choice may want to leave them here, too.
            if (exit is { Finished: false, Error: null, IsLost: false } && IsWithOthers())
                LeaveLobby().Forget();
        }
        else if (LobbyOfMatch.Value!.Length > 0)
        {
            Dialogs.ShowAlert(LocalizedTerms.Common.Notice, LocalizedTerms.Lobby.Lost);   // they came with others, and don't go on alone
        }
        else if (exit.IsLost && Mode.Value is { } mode)
        {
            PlayController.Search(mode);   // there are others who have lost the same match
        }
    }
}
