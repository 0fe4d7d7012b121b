using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Websocket;
using LobbyType = Quorvane.Vorn.Lobby.LobbyType;

namespace Quorvane.Zandrove.Friends;

/// <summary>
/// The way of a whole lobby into one match. The owner closes the lobby, looks for a match, waits there and publishes it; then all go in. Whatever
/// else happens to the lobby meanwhile calls it off. A lobby that is closed for no reason is opened by its owner as soon as they are here.
/// </summary>
public sealed partial class LobbyController
{
    /// <summary>An owner who hears nothing for so long doesn't keep the others waiting.</summary>
    static readonly TimeSpan TimeToAnswer = TimeSpan.FromSeconds(5);

    /// <summary>Where this player has followed a lobby. Who comes back from there doesn't go again.</summary>
    static readonly Slot<string> LastRoom = new(static () => "");

    readonly LobbyWay way = new();

    /// <summary>Only this begins a search.</summary>
    public void StartMatchmaking()
    {
        if (!services.IsLobbyOwner)
            Log.Error("Only a lobby's owner starts its search.");
        else if (!way.HasBegun)
            RunSearch().Forget();
    }

    /// <summary>For whoever has come too late, or has lost the match that the others still play. They may be in the next one by now.</summary>
    VornRelayGame? FindMatchOfOthers() => services.GetLobby()?.Members
        .Where(member => !services.IsOwnPlayer(member))
        .Select(static member => member.PlayInGame?.RelayGame)
        .FirstOrDefault(static room => room != null);

    void JoinOthers()
    {
        if (!way.HasBegun && FindMatchOfOthers() is { } room)
            LobbyActions.JoinFriendGame(room).Forget();
    }

    /// <summary>Ends the owner's search. Who is following others into a match stays behind.</summary>
    public void CancelSearch()
    {
        way.Cancel(LobbyStep.Searching);
        way.Cancel(LobbyStep.Following);
    }

    async Task RunSearch()
    {
        bool isBeingOpened = way.Step == LobbyStep.Opening;   // others would come in during the search
        CancellationTokenSource source = way.Begin(LobbyStep.Searching);
        MatchmakingResult? match = null;
        try
        {
            await Settle(() => !isBeingOpened && services.GetLobby() is not { Joinable: true }, limit => services.SetLobbyReady(false, limit));
            source.Token.ThrowIfCancellationRequested();
            match = await StartSearch(source);
            source.Token.ThrowIfCancellationRequested();

            // Nothing calls the match off any more: the others may be on their way.
            await Settle(() => services.GetLobby()?.RelayGame?.RoomName == match.RoomName, limit => services.PublishRoom(match.RegionCode, match.RoomName, limit));
            LastRoom.Value = match.RoomName;
            way.GoOn(LobbyStep.Going);
            LobbyActions.EnterMatch();
            return;
        }
        catch (Exception e)
        {
            if (e is not OperationCanceledException)
                AddError(ServiceErrorPresenter.TextOf(e));
            if (match != null)
                await Matchmaker.Disconnect();
        }

        way.Rest();
        if (!this.Exists())
            return;
        Matchmaking.Finish();
        OpenIfForgotten();
        Refresh();
    }

    Task<MatchmakingResult> StartSearch(CancellationTokenSource source)
    {
        Lobby lobby = services.GetLobby() ?? throw new OperationCanceledException("The lobby is gone.");
        LobbyOptions options = LobbyData.ReadOptions(lobby);
        GameMode mode = GameModeResources.Load(options.GameModeName);
        Friend own = services.GetOwnPlayer()!;
        string[] members = [.. lobby.Members.Select(member => member.Id)];
        return lobby.Type == LobbyType.Public
            ? Matchmaking.Search(
                new SearchGameOptions(mode)
                {
                    SkipPlayerWait = true,
                    ExpectedPlayers = members,
                    UserId = own.Id,
                    PlayerName = own.Name,
                    SandboxFilter = Matchmaker.ToSandboxFilter(0),
                },
                source)
            : Matchmaking.Create(
                new CreateGameOptions(mode)
                {
                    GameType = ToRoomAccess(lobby.Type),
                    Levels = [.. options.LevelNames.Select(LevelCatalog.Get)],
                    ExpectedPlayers = members,
                    UserId = own.Id,
                    PlayerName = own.Name,
                },
                source);
    }

    /// <summary>Asks for something until it is done. When the line breaks, the answer is lost though it may be done: the next log-in tells.</summary>
    /// <exception cref="FoxieException">It was refused, or nothing was heard in time.</exception>
    async Task Settle(Func<bool> isDone, Func<CancellationToken, Task> ask)
    {
        using var limit = new CancellationTokenSource(TimeToAnswer, World.Clock);
        while (!isDone())
        {
            try
            {
                await ask(limit.Token);
                return;
            }
            catch (FoxieException e) when (e.Reason == null)
            {
                await CoroutineAwaiter.AwaitRoutine(WaitForLine(limit.Token));
            }
            catch (OperationCanceledException)
            {
                throw new FoxieException("The services didn't say in time whether the lobby goes on.");
            }
        }
    }

    IEnumerator<Wait> WaitForLine(CancellationToken limit)
    {
        while (!services.IsConnected && !limit.IsCancellationRequested)
            yield return Wait.Frame;
    }

    /// <summary>The owner has found a match and is there already.</summary>
    void OnGameRoom(VornRelayGame room)
    {
        if (!way.HasBegun && room.RoomName != LastRoom.Value)
            Follow(room).Forget();
    }

    async Task Follow(VornRelayGame room)
    {
        CancellationTokenSource source = way.Begin(LobbyStep.Following);
        LastRoom.Value = room.RoomName;
        try
        {
            await LobbyActions.Join(room, services.GetOwnPlayer()!, source.Token);
            if (!source.IsCancellationRequested)
            {
                way.GoOn(LobbyStep.Going);
                LobbyActions.EnterMatch();
                return;
            }

            await Matchmaker.Disconnect();   // in that last moment
        }
        catch (Exception e)
        {
            if (e is not OperationCanceledException)
                AddError(ServiceErrorPresenter.TextOf(e));
        }

        way.Rest();
        if (!this.Exists())
            return;
        OpenIfForgotten();
        Refresh();
    }

    /// <summary>After a match, after a lost line, or with a new owner: nobody searches, so others may come.</summary>
    void OpenIfForgotten()
    {
        if (!services.IsLobbyOwner || services.GetLobby() is not { Joinable: false })
        {
            EndOpening();
            return;
        }

        if (way.Step != LobbyStep.Resting || !services.IsConnected)
            return;
        way.GoOn(LobbyStep.Opening);
        services.SetLobbyReady(true).Forget();
    }

    void EndOpening()
    {
        if (way.Step == LobbyStep.Opening)
            way.Rest();
    }

    static RoomAccess ToRoomAccess(LobbyType type) => type switch
    {
        LobbyType.Private => RoomAccess.Private,
        LobbyType.FriendsOnly => RoomAccess.FriendsOnly,
        LobbyType.Public => RoomAccess.Public,
        _ => throw new ArgumentOutOfRangeException(nameof(type), type, "No room can be made for such a lobby."),
    };
}
