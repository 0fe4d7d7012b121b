using System.Diagnostics.CodeAnalysis;
using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;

namespace Quorvane.Vorn;

// The clients of the single services.
public sealed partial class VornClient
{
    /// <summary>Pictures of players, kept between starts.</summary>
    public LocalFileCache Avatars { get; private set; }

    public PlayerService PlayerService { get; private set; }
    public StatsService StatsService { get; private set; }
    public FriendsService FriendsService { get; private set; }
    public MatchmakingService MatchmakingService { get; private set; }
    public ChatService ChatService { get; private set; }
    public InventoryService InventoryService { get; private set; }
    public StorageService StorageService { get; private set; }
    public GameSettingsService GameSettingsService { get; private set; }
    public AnalyticsService AnalyticsService { get; private set; }

    [MemberNotNull(nameof(Avatars), nameof(PlayerService), nameof(StatsService), nameof(FriendsService))]
    [MemberNotNull(nameof(MatchmakingService), nameof(ChatService), nameof(InventoryService))]
    [MemberNotNull(nameof(StorageService), nameof(GameSettingsService), nameof(AnalyticsService))]
    VornServiceBase[] CreateServices()
    {
        var playerRemote = new PlayerRemoteService(Connection);
        var friendsRemote = new FriendsRemoteService(Connection);
        Avatars = new LocalFileCache(settings.CacheDirectory, friendsRemote, Log);
        return
        [
            PlayerService = new PlayerService(this, playerRemote),
            StatsService = new StatsService(this, new PlayerStatsRemoteService(Connection)),
            FriendsService = new FriendsService(this, friendsRemote),
            MatchmakingService = new MatchmakingService(this, new MatchmakingRemoteService(Connection), playerRemote),
            ChatService = new ChatService(this, new ChatRemoteService(Connection), friendsRemote),
            InventoryService = new InventoryService(
                this, new InventoryRemoteService(Connection), new AdsRemoteService(Connection)),
            StorageService = new StorageService(this, new StorageRemoteService(Connection)),
            GameSettingsService = new GameSettingsService(new GameSettingsRemoteService(Connection)),
            AnalyticsService = new AnalyticsService(this, new AnalyticsRemoteService(Connection)),
        ];
    }
}
