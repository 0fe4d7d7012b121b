using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Friends;

/// <summary>
/// What players do with lobbies. Each operation asks the player what it must, shows that something is going on and tells what went wrong, so
/// that its caller only awaits it.
/// </summary>
public static partial class LobbyActions
{
    /// <summary>How long a match is tried: the place of a player who has just dropped out of it, or whose game has crashed, is free again by then.</summary>
    static readonly TimeSpan TimeToJoin = TimeSpan.FromSeconds(45);

    static readonly TimeSpan PauseBetweenTries = TimeSpan.FromSeconds(2);

    static FoxieVorn Services => FoxieVorn.Instance ?? throw new InvalidOperationException("There are no lobbies without the services.");

    /// <returns>Whether the player is in a lobby of their own now.</returns>
    public static async Task<bool> CreateLobby()
    {
        if (await LeaveRunningMatch() || !await Try(Services.CreateLobby()))
            return false;
        await OpenLobby();
        return true;
    }

    /// <param name="forPlace">The player wants to go to another place of the menu, and may wonder what the lobby has to do with it.</param>
    /// <returns>Whether the player has left.</returns>
    public static async Task<bool> LeaveLobby(bool forPlace = false)
    {
        string text = (Services.GetLobby() is { Members.Length: 1 }, forPlace) switch
        {
            (true, true) => LocalizedTerms.Lobby.LeaveAloneForPlace,
            (true, false) => LocalizedTerms.Lobby.LeaveAloneText,
            (false, true) => LocalizedTerms.Lobby.LeaveForPlace,
            (false, false) => LocalizedTerms.Lobby.LeaveText,
        };
        bool isSure = await Ask(
            LocalizedTerms.Lobby.LeaveTitle, text,
            new DialogButton(static () => LocalizedTerms.Lobby.LeaveVerb) { IsLoss = true }, new DialogButton(static () => LocalizedTerms.Lobby.Stay) { IsWayBack = true });
        return isSure && (!Services.IsInLobby || await Try(Services.LeaveLobby()));
    }

    /// <summary>
    /// Joins a lobby, by an invitation or because it is open. Who is in a match or with others in a lobby is asked once, and leaves it only for
    /// this one.
    /// </summary>
    public static async Task AcceptInvite(string lobbyId)
    {
        if (GameManager.HasInstance)
        {
            if (await LeaveRunningMatch())
                return;
        }
        else if (IsWithOthers() && Services.GetLobby()!.Id != lobbyId && !await Ask(
            LocalizedTerms.Lobby.SwitchTitle, LocalizedTerms.Lobby.SwitchText, new DialogButton(static () => LocalizedTerms.FriendActions.Join), Dialogs.CancelButton))
        {
            return;
        }

        // The request leaves the old lobby, and only when it succeeds. Of two friends who join each other at the same moment, one finds the
        // other's lobby gone, and the other in their own.
        bool wasAlone = !IsWithOthers();
        if (await Try(Services.JoinLobby(lobbyId), failure => wasAlone && failure.Reason == (int)Refusal.LobbyGone && IsWithOthers()))
            await OpenLobby();
    }

    /// <summary>The invitation is gone in any case: who can't be told will notice.</summary>
    public static Task RejectInvite(string lobbyId) => Try(Services.RejectLobbyInvite(lobbyId));

    public static Task InviteToLobby(string playerId) => Try(Services.InviteToLobby(playerId));

    /// <summary>Asks whether to leave the match that runs, if there is one, and goes on when the menu stands.</summary>
    /// <returns>True when the player stays in it: then the caller stops.</returns>
    public static async Task<bool> LeaveRunningMatch()
    {
        if (!GameManager.HasInstance)
            return false;
        GameManager match = GameManager.Instance;
        if (!await match.ConfirmLeave())
            return true;
        GoesOn.Value = true;
        await match.LeaveAsync(finished: false, null);
        await MainController.WhenReady();
        return false;
    }

    /// <summary>Follows a friend into the match that they play.</summary>
    public static async Task JoinFriendGame(VornRelayGame room)
    {
        if (await LeaveRunningMatch() || Services.GetOwnPlayer() is not { } own)
            return;
        var cancellation = new CancellationTokenSource();
        Dialog box = Dialogs.Create(LocalizedTerms.Lobby.JoiningMatch, LocalizedTerms.Common.PleaseWait, Dialogs.CancelButton);
        CancelWithDialog(box, cancellation).Forget();
        try
        {
            await EndOwnSearch();
            await Join(room, own, cancellation.Token);
            if (cancellation.IsCancellationRequested)
            {
                await Matchmaker.Disconnect();   // in that last moment
                return;
            }

            // From here on nothing calls it off. The box stays until the match covers it.
            box.Hide();
            box = Dialogs.ShowProgress(LocalizedTerms.Lobby.JoiningMatch, LocalizedTerms.Common.PleaseWait);
            EnterMatch();
        }
        catch (Exception e)
        {
            box.Hide();
            ServiceErrorPresenter.Show(e);
        }
    }

    /// <summary>The dialog may also go with the menu, when the player is sent to the sign-in: nobody is led from there into a match.</summary>
    static async Task CancelWithDialog(Dialog dialog, CancellationTokenSource cancellation)
    {
        await CoroutineAwaiter.AwaitRoutine(dialog.WaitForResult());
        cancellation.Cancel();
    }

    /// <summary>Play's search would lead the player away from whatever they do now.</summary>
    public static async Task EndOwnSearch()
    {
        if (MainController.Instance is not { } menu)
            return;
        menu.Matchmaking.Cancel();
        await CoroutineAwaiter.AwaitRoutine(WaitForEnd(menu));
    }

    static IEnumerator<Wait> WaitForEnd(MainController menu)
    {
        while (menu.Exists() && menu.Matchmaking.IsBusy)
            yield return Wait.Frame;
    }

    /// <summary>Enters the room of a match that others play.</summary>
    internal static async Task Join(VornRelayGame room, Friend own, CancellationToken cancellation)
    {
        WorldClock clock = World.Current.Clock;
        long start = clock.GetTimestamp();
        while (true)
        {
            try
            {
                await Matchmaker.JoinByName(room.Region, new JoinRoomRequest(room.RoomName) { UserId = own.Id, PlayerName = own.Name }, null, cancellation);
                return;
            }
            catch (JoinRoomFailedException e)
                when ((RoomErrorCode)e.ErrorCode is RoomErrorCode.JoinFailedFoundInactiveJoiner or RoomErrorCode.JoinFailedFoundActiveJoiner
                    && clock.GetElapsedTime(start) + PauseBetweenTries < TimeToJoin)
            {
                // The relay still keeps the place that this player had there, or hasn't noticed yet that their game is gone.
            }

            await Task.Delay(PauseBetweenTries, clock, cancellation);
        }
    }

    /// <summary>The lobby is the friends' place.</summary>
    static async Task OpenLobby()
    {
        await EndOwnSearch();
        if (MainController.Instance is { } menu && FriendsController.Instance is { } friends && await menu.Open(friends))
            friends.ShowFriendsTab();
    }

    static bool IsWithOthers() => Services.GetLobby() is { Members.Length: > 1 };

    /// <returns>Whether the first answer was chosen.</returns>
    static async Task<bool> Ask(string title, string text, DialogButton yes, DialogButton no)
    {
        Dialog question = Dialogs.Create(title, text, yes, no);
        await CoroutineAwaiter.AwaitRoutine(question.WaitForResult());
        return question.Result == yes;
    }

    /// <summary>Keeps the player from acting while a request runs.</summary>
    /// <param name="request">What the services are asked for.</param>
    /// <param name="isSettled">Whether the player has what they wanted, though the request failed.</param>
    /// <returns>False when it failed; the player knows why.</returns>
    static async Task<bool> Try(Task request, Func<FoxieException, bool>? isSettled = null)
    {
        try
        {
            await UiTaskRunner.ShowProgressWhile(Finish());
            return true;
        }
        catch (FoxieException e) when (isSettled?.Invoke(e) == true)
        {
            return true;
        }
        catch (FoxieException e)
        {
            ServiceErrorPresenter.Show(e);
            return false;
        }

        async Task<bool> Finish()
        {
            await request;
            return true;
        }
    }
}
