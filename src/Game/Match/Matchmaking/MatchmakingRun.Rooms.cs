using System.Collections.Immutable;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Matchmaking;

/// <summary>Making a room, and entering one by its name.</summary>
sealed partial class MatchmakingRun
{
    /// <summary>How long a player who dropped out keeps their place.</summary>
    const int PlayerTimeToLiveMilliseconds = 25_000;

    static readonly ImmutableArray<string> SearchableKeys =
        [RoomProperties.GameModeKey, RoomProperties.LevelKey, RoomProperties.StateIdKey, RoomProperties.SandboxFilterKey];

    public async Task Create(CreateGameOptions options)
    {
        await Connect();
        await ConnectWithRetries(() => CreateRoom(options));
        ReportProgress();
    }

    public async Task JoinByName(JoinRoomRequest wanted)
    {
        await Connect();
        try
        {
            await ConnectWithRetries(() => RelayTasks.JoinRoom(wanted.RoomName, null, isMessageQueueRunning: false, cancellation));
        }
        catch (JoinRoomFailedException e) when (e.ErrorCode == (short)RoomErrorCode.UserBlocked)
        {
            throw new MatchmakingFailedException();
        }

        cancellation.ThrowIfCancellationRequested();
    }

    async Task CreateRoom(CreateGameOptions options)
    {
        var (name, description) = DescribeRoom(options);
        await RelayTasks.CreateRoom(name, description, Lobby, ExpectedUsers(options), cancellation);
        Client.IsMessageQueueRunning = false;
    }

    static byte PlacesOf(GameMode mode) => (byte)(mode.Settings.MaxPlayers + mode.Settings.PlacesForNewcomers);

    /// <summary>A private room admits only those whom it expects, so its creator is one of them.</summary>
    static string[] ExpectedUsers(CreateGameOptions options) =>
        options.GameType == RoomAccess.Private ? [Client.UserId, .. options.ExpectedPlayers.Where(static id => id != Client.UserId)] : [.. options.ExpectedPlayers];

    (string Name, RoomOptions Options) DescribeRoom(CreateGameOptions options)
    {
        GameMode mode = options.GameMode;
        LevelDefinition level = options.Levels.RandomElement() ?? LevelCatalog.RandomForMode(mode.Name);
        string name = options.RoomName.Length > 0 ? options.RoomName : World.Current.Random.NewId().ToString();
        return (Matchmaker.RoomNameFor(name, mode), new RoomOptions
        {
            IsVisible = options.GameType == RoomAccess.Public,
            IsPrivate = options.GameType == RoomAccess.Private,
            MaxPlayers = PlacesOf(mode),
            PlayerTimeToLiveMilliseconds = PlayerTimeToLiveMilliseconds,
            PublishUserId = true,
            CustomRoomProperties = new PropertyTable
            {
                [RoomProperties.GameModeKey] = mode.Name,
                [RoomProperties.LevelKey] = level.Name,
                [RoomProperties.StateIdKey] = GameStateId.NoState,
                [RoomProperties.SandboxFilterKey] = (int)options.SandboxFilter,
                [RoomProperties.RegionKey] = region.Code,
                [RoomProperties.AccessKey] = (int)options.GameType,
                [RoomProperties.SessionIdKey] = options.SessionId,
            },
            CustomRoomPropertiesForLobby = [.. SearchableKeys],
        });
    }
}
