using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Matchmaking;

/// <summary>Finding a room by what the player wants to play.</summary>
sealed partial class MatchmakingRun
{
    const float MinPlayerWaitSeconds = 3;
    const float MaxPlayerWaitSeconds = 9;
    const int MaxJoinAttempts = 3;

    /// <summary>The last states in which a match still waits for players, and in which it is still worth joining.</summary>
    const byte LastWaitingState = 19;
    const byte LastPlayedState = 199;

    static readonly TimeSpan TimeBetweenLooks = TimeSpan.FromSeconds(0.1);

    public async Task Search(SearchGameOptions filter)
    {
        await Connect();
        while (true)
        {
            await ConnectWithRetries(() => SearchOrCreate(filter));
            ReportProgress();
            if (filter.SkipPlayerWait || await WaitForOtherPlayers())
                return;

            // A place that is only held would count as a player for others, and keep them out.
            await RelayTasks.LeaveRoom(cancellation);
        }
    }

    async Task SearchOrCreate(SearchGameOptions filter)
    {
        if (!filter.CreateAfterFirstMiss && await JoinRandomRoom(filter, LastWaitingState, create: false))
            return;
        ReportProgress();
        if (await JoinRandomRoom(filter, filter.CreateAfterFirstMiss ? LastWaitingState : LastPlayedState, create: true))
            return;
        ReportProgress();
        await CreateRoom(OptionsOf(filter));
    }

    /// <param name="create">Makes a room if none matches.</param>
    /// <returns>False when there is none, or none that takes this player.</returns>
    async Task<bool> JoinRandomRoom(SearchGameOptions filter, byte lastState, bool create)
    {
        string condition = FilterOf(filter, lastState);
        string[] expected = [.. filter.ExpectedPlayers];
        byte places = PlacesOf(filter.GameMode);
        for (int attempt = 1; ; attempt++)
        {
            try
            {
                if (create)
                {
                    var (name, options) = DescribeRoom(OptionsOf(filter));
                    if (await RelayTasks.JoinRandomOrCreateRoom(places, condition, name, options, Lobby, expected, isMessageQueueRunning: false, cancellation))
                        return true;
                }
                else
                {
                    await RelayTasks.JoinRandomRoom(null, places, MatchingMode.FillRoom, Lobby, condition, expected, isMessageQueueRunning: false, cancellation);
                }

                bool isSpoilt = SpoiltRooms.Contains(Client.Room!.Name);
                bool mustLeave = isSpoilt || await CheckRoomMustBeLeft();
                if (!Client.InRoom)
                    throw new DisconnectedException(DisconnectCause.Exception);   // meanwhile: it is tried again
                if (!mustLeave)
                    return true;
                Log.Warning(isSpoilt ? $"No match began in {Client.Room!.Name} before." : $"The services don't want this player in {Client.Room!.Name}.");
                await RelayTasks.LeaveRoom(cancellation);
                return false;
            }
            catch (JoinRoomFailedException e)
            {
                var code = (RoomErrorCode)e.ErrorCode;
                if (code == RoomErrorCode.NoRandomMatchFound)
                    return false;
                if (code is not (RoomErrorCode.GameFull or RoomErrorCode.GameDoesNotExist or RoomErrorCode.SlotError or RoomErrorCode.MaxCcuReached))
                {
                    Log.Error(e);
                    return false;
                }

                Log.Info(e.Message);
                if (attempt == MaxJoinAttempts)
                    return false;
            }

            await Pause(RetryDelay);
        }
    }

    static CreateGameOptions OptionsOf(SearchGameOptions filter) => new(filter.GameMode)
    {
        Levels = filter.Levels,
        ExpectedPlayers = filter.ExpectedPlayers,
        SandboxFilter = filter.SandboxFilter,
    };

    static string FilterOf(SearchGameOptions filter, byte lastState)
    {
        string text = $"{RoomProperties.GameModeKey} = {Quote(filter.GameMode.Name)} AND {RoomProperties.StateIdKey} <= {lastState}";
        if (filter.Levels.Count > 0)
            text += $" AND {RoomProperties.LevelKey} IN ({string.Join(", ", filter.Levels.Select(QuoteLevelName))})";
        if (filter.SandboxFilter != TriState.None)
            text += $" AND {RoomProperties.SandboxFilterKey} = {(int)filter.SandboxFilter}";
        return text;
    }

    static string QuoteLevelName(LevelDefinition level) => Quote(level.Name);

    static string Quote(string text) => $"'{text.Replace("'", "''", StringComparison.Ordinal)}'";

    /// <summary>The services may know that somebody is barred. A world without services keeps the room.</summary>
    async Task<bool> CheckRoomMustBeLeft()
    {
        if (Client.Room!.CustomProperties.Count == 0)
            return true;
        if (FoxieVorn.Instance is not { IsConnected: true } services)
            return false;
        var question = new FoxieMessage(FoxieTypes.CheckRoom)
        {
            ["userId"] = Client.UserId,
            ["room"] = Client.Room.Name,
            ["reason"] = 1,
        };
        try
        {
            return (await services.Ask(question, cancellation)).FindNumber("leave") is not (null or 0);
        }
        catch (FoxieException e) when (e.Reason == null)
        {
            throw new SilentServicesException();
        }
    }

    /// <returns>Whether anybody is here.</returns>
    async Task<bool> WaitForOtherPlayers()
    {
        double end = clock.Time + World.Current.Random.Range(MinPlayerWaitSeconds, MaxPlayerWaitSeconds);
        if (!HasCompany)
        {
            // An own, empty room has nothing to tell yet but that somebody comes.
            var doorbell = new Doorbell();
            RelayNetworkExtension.Listeners.Add(doorbell);
            Client.IsMessageQueueRunning = true;
            try
            {
                while (Client.InRoom && !HasCompany && clock.Time < end)
                {
                    ReportProgress();
                    await Pause(TimeBetweenLooks);
                }
            }
            finally
            {
                RelayNetworkExtension.Listeners.Remove(doorbell);
            }

            Client.IsMessageQueueRunning = false;
        }

        return Client.InRoom && HasCompany;
    }

    static bool HasCompany => Client.Room!.Players.Count(static player => !player.IsInactive) > 1;

    /// <summary>What a newcomer does waits for the match, from their first message on.</summary>
    sealed class Doorbell : IRelayCallbacks
    {
        void IRelayCallbacks.OnPlayerEntered(RelayPlayer player) => Client.IsMessageQueueRunning = false;
    }
}
