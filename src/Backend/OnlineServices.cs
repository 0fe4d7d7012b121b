using System.Security.Cryptography;
using Microsoft.Extensions.Logging;
using Quorvane.Relay;

namespace Quorvane.Backend;

public sealed record OnlineServicesOptions
{
    public required string DataFolder { get; init; }

    /// <summary>What it starts with, when not what the files say.</summary>
    public SeedData? Seeds { get; init; }

    /// <summary>Lets everybody in as one of the test accounts. Only for a server that no other machine can reach.</summary>
    public bool HasTestAccounts { get; init; }

    /// <summary>Everybody gets as many accounts as they like. Only for a server that no other machine can reach.</summary>
    public bool HasNoLimitOfAccounts { get; init; }

    public TimeProvider Time { get; init; } = TimeProvider.System;

    public Func<int, byte[]> NewBytes { get; init; } = RandomNumberGenerator.GetBytes;

    /// <summary>Signs the players' tickets for the relay, which has the same key; null when it lets everybody in.</summary>
    public byte[]? RelayKey { get; init; }

    /// <summary>Players are believed in which room they are, without the relay's word: one that admits guests vouches for nobody.</summary>
    public bool BelievesPlaces { get; init; }
}

/// <summary>
/// The rules of everything around the matches, over one store. Doors open it to players: they pass on what players ask for, and tell them
/// of <see cref="Announced"/> notices.
/// </summary>
public sealed class OnlineServices : IDisposable
{
    /// <summary>Longer than anybody leaves a game open: it gets a new ticket only with its next sign-in or reconnect.</summary>
    static readonly TimeSpan RelayTicketLife = TimeSpan.FromDays(7);

    readonly Store store;
    readonly OnlineServicesOptions options;
    readonly SeedData seeds;

    /// <exception cref="IOException">Another server uses the data folder.</exception>
    public OnlineServices(OnlineServicesOptions options, ILogger log)
    {
        this.options = options;
        seeds = options.Seeds ?? SeedData.Load();
        store = new Store(options.DataFolder, options.Time, log);
        var secrets = new Secrets(options.NewBytes);
        var rates = new Rates(options.Time);
        Players = new Players(store, secrets, rates, options.Time);
        Accounts = new Accounts(store, secrets, rates, options.Time, seeds, Players);
        LogIns = new LogIns(store, Accounts, secrets, rates, !options.HasNoLimitOfAccounts);
        Friends = new Friends(store, Players, rates);
        Lobbies = new Lobbies(store, Players, seeds.Settings, secrets, rates);
        Groups = new Groups(store, Players, secrets, rates);
        Chat = new Chat(store, Players, Groups, rates);
        Clans = new Clans(store, Players, rates);
        Inventory = new Inventory(store, seeds.Catalogue);
        Market = new Market(store, seeds.Catalogue, Players, seeds.Market, rates);
        Rewards = new Rewards(store, seeds, secrets, rates);
        Matches = new Matches(store, Players, Rewards, rates, seeds.Matches, seeds.Profile, options.Time);
        Statistics = new Statistics(store, seeds.Statistics, options.Time, log);
        Files = new Files(store);
        Analytics = new Analytics(store, rates);
        if (!options.HasTestAccounts)
            return;
        try
        {
            Accounts.AddTestAccounts().GetAwaiter().GetResult();   // a full disk is reported as such
            Market.AddSeeds(seeds.Accounts.TestAccounts).GetAwaiter().GetResult();
        }
        catch
        {
            Dispose();   // or the next try would find the folder taken, and say that
            throw;
        }
    }

    /// <inheritdoc cref="Store.Announced"/>
    public event Action<Notice>? Announced
    {
        add => store.Announced += value;
        remove => store.Announced -= value;
    }

    public Accounts Accounts { get; }
    public LogIns LogIns { get; }
    public Players Players { get; }
    public Friends Friends { get; }
    public Lobbies Lobbies { get; }
    public Groups Groups { get; }
    public Chat Chat { get; }
    public Clans Clans { get; }
    public Inventory Inventory { get; }
    public Market Market { get; }
    public Rewards Rewards { get; }
    public Matches Matches { get; }
    public Statistics Statistics { get; }
    public Files Files { get; }
    public Analytics Analytics { get; }
    public Catalogue Catalogue => seeds.Catalogue;

    /// <summary>Older versions of the game aren't let in any more.</summary>
    public string OldestGame => seeds.Settings.OldestGame;

    /// <summary>Null when there is nothing to tell.</summary>
    public AdvertisementData? Advertisement => seeds.Settings.Advertisement;

    public DateTimeOffset Now => options.Time.GetUtcNow();

    /// <summary>What the server tells every game, and the player's ticket for the relay.</summary>
    public IReadOnlyDictionary<string, string> SettingsFor(string playerId)
    {
        var settings = new Dictionary<string, string>(seeds.Settings.Settings);
        if (options.RelayKey is { } key)
            settings[Vorn.GameSettingsService.RelayTicket] = RelayTicket.Sign(playerId, Now + RelayTicketLife, key);
        return settings;
    }

    /// <summary>Whether the relay vouches for it. Without a common key there is nothing to check.</summary>
    /// <param name="word">Of the relay, which the player has passed on.</param>
    public bool IsInRoom(string playerId, string room, string? word) =>
        options.BelievesPlaces || options.RelayKey is not { } key || RelayTicket.IsPlace(word ?? "", playerId, room, key, Now);

    /// <summary>Close the doors first.</summary>
    public void Dispose()
    {
        store.Dispose();
        LogIns.Dispose();
    }
}
