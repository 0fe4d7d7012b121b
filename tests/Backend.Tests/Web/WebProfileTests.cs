/*
 * Tests names, pictures, medals, match results and room notices through one connected player,
 * Anna. InitializeAsync takes the catalogue and the profile from the answer to her login; from
 * then on Ask sends the requests and merges pushed profile changes into the profile field, which
 * the tests read to see an effect. WhyNot does the same but gives the refusal. Results of matches
 * need a room first, so Earn enters one with a word signed by the relay key that the services
 * share, lets time pass on the manual clock and reports experience.
 */
using Quorvane.Backend.Rpc;
using Quorvane.Backend.Web;
using Quorvane.Data;
using Quorvane.Relay;
using Quorvane.Services.Tests.Support;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Backend.Tests.Web;

/// <summary>What players make of themselves, over the line that the game uses.</summary>
public sealed class WebProfileTests : IAsyncLifetime
{
    /// <summary>
    /// Replaces the experience needed by the exchanges that ask for any, so that one climb is short
    /// and its length is known to the tests.
    /// </summary>
    const int Experience = 500;

    readonly string folder = Directory.CreateTempSubdirectory("profile").FullName;
    readonly ManualClock clock = new();
    readonly OnlineServices services;
    readonly RpcDoor port;
    readonly WebPlayer anna;
    /// <summary>
    /// The services get the same key, so words signed here count as the relay's own.
    /// </summary>
    readonly byte[] relayKey = [1, 2, 3];
    FoxieMessage catalogue = [], profile = [];

    public WebProfileTests()
    {
        var log = new RecordingLog();
        SeedData seeds = SeedData.Load();
        var texts = new Dictionary<string, string> { ["en"] = "Cup" };
        seeds = seeds with
        {
            Settings = seeds.Settings with
            {
                Advertisement = new AdvertisementData { Picture = "avatars/fox.png", Title = texts, Skip = texts, Go = texts, Address = "https://example.com", Seconds = 5 },
            },
            Rewards = seeds.Rewards with
            {
                Exchanges = seeds.Rewards.Exchanges.ToDictionary(entry => entry.Key, entry => entry.Value.Experience > 0 ? entry.Value with { Experience = Experience } : entry.Value),
            },
        };
        services = new OnlineServices(new OnlineServicesOptions { DataFolder = folder, Seeds = seeds, Time = clock, HasNoLimitOfAccounts = true, RelayKey = relayKey }, log);
        port = new RpcDoor(new RpcDoorSettings { Port = 0 }, log);
        _ = new WebServices(services, new WebDoor(port, log, clock));
        port.Start();
        anna = new WebPlayer("anna", clock);
    }

    public async ValueTask InitializeAsync()
    {
        await anna.Connect(port.Port);
        FoxieMessage welcome = anna.Read(await anna.LogIn());
        (catalogue, profile) = ((FoxieMessage)welcome["0"]!, (FoxieMessage)welcome["1"]!);
    }

    public async ValueTask DisposeAsync()
    {
        anna.Dispose();
        await port.DisposeAsync();
        services.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public async Task A_name_and_a_face_are_new_at_once()
    {
        // The picture goes up as base64 text and comes back over HTTP under the name in the
        // profile; the bytes must be unchanged.
        byte[] face = File.ReadAllBytes(AssetFolder.PathOf("data/backend/avatars/owl.png"));
        await Ask(FoxieTypes.Rename, ("name", "Anna;%<b>"));
        Assert.Equal("Anna;%<b>", profile.FindText(ProfileKeys.Name));
        await Ask(FoxieTypes.SetPicture, ("picture", Convert.ToBase64String(face)));
        Assert.Equal(face, await Load(profile.FindText(ProfileKeys.Avatar)!));

        Assert.Equal(Refusal.Invalid, await WhyNot(FoxieTypes.Rename, ("name", " ")));
        Assert.Equal(Refusal.Invalid, await WhyNot(FoxieTypes.SetPicture, ("picture", "no picture")));
        // Valid base64, but its three bytes are no picture, so the content is checked as well as
        // the encoding.
        Assert.Equal(Refusal.Invalid, await WhyNot(FoxieTypes.SetPicture, ("picture", Convert.ToBase64String([1, 2, 3]))));
    }

    [Fact]
    public async Task Each_climb_to_the_last_level_earns_the_next_medal_and_begins_anew()
    {
        Assert.Equal(Refusal.NoReward, await WhyNot(FoxieTypes.ClaimMedal));
        foreach (int medal in (int[])[105, 106, 107, 108])
        {
            // 20 more than needed: the claim sets experience to 0, so the surplus isn't carried
            // over to the next climb.
            await Earn(Experience + 20);
            Assert.Equal(medal, ItemText.Read((await Ask(FoxieTypes.ClaimMedal)).FindText("item")!).Definition);
            Assert.Equal(0, profile.FindNumber(ProfileKeys.Experience));
            Assert.Equal(Refusal.NoReward, await WhyNot(FoxieTypes.ClaimMedal));
        }

        // With the four medals given out, a full climb earns nothing more, and the refused claim
        // leaves the experience at 500.
        await Earn(Experience);
        Assert.Equal(Refusal.NoReward, await WhyNot(FoxieTypes.ClaimMedal));
        Assert.Equal(Experience, profile.FindNumber(ProfileKeys.Experience));
    }

    [Fact]
    public async Task Whoever_helps_earns_one_medal_after_the_other_and_keeps_their_count()
    {
        // The numbers are boxed as long, and unboxing must name that very type before the value
        // can become an int.
        int[] needed = [.. catalogue.FindList(CatalogueKeys.AssistsForMedals)!.Select(assists => (int)(long)assists!)];
        int helped = 0;
        foreach (var (assists, medal) in needed.Take(3).Zip([100, 101, 102]))
        {
            // Stops one short of the next medal. If the first two medals needed 10 and 25 assists,
            // the steps would be 9 and 1, then 14 and 1. The count runs on, as a claim doesn't use
            // up assists.
            await Help(assists - 1 - helped);
            Assert.Equal(Refusal.NoReward, await WhyNot(FoxieTypes.ClaimAssistanceMedal));
            await Help(1);
            helped = assists;
            Assert.Equal(medal, ItemText.Read((await Ask(FoxieTypes.ClaimAssistanceMedal)).FindText("item")!).Definition);
            Assert.Equal(assists, profile.FindNumber(ProfileKeys.Assists));
        }

        async Task Help(int times)
        {
            // Enters a new room without earning experience, so that each report of assists belongs
            // to a match of its own.
            await Earn(0);
            await Ask(FoxieTypes.PlayerStats, ("player", new[] { times, 0 }), ("weapons", new FoxieMessage()));
        }
    }

    [Fact]
    public async Task A_match_brings_its_counts_and_its_rewards()
    {
        await Earn(3000);
        // The player's numbers are assists and deaths; those of a weapon are shots, hits, kills
        // and headshots. The keys in counts follow this order.
        await Ask(FoxieTypes.PlayerStats, ("player", new[] { 2, 3 }), ("weapons", new FoxieMessage { ["44"] = new[] { 90, 30, 7, 1 } }));
        string[] counts = [ProfileKeys.Assists, ProfileKeys.Deaths, ProfileKeys.Shots, ProfileKeys.Hits, ProfileKeys.Kills, ProfileKeys.Headshots];
        Assert.Equal([2, 3, 90, 30, 7, 1], counts.Select(profile.FindNumber));

        FoxieMessage reward = await Ask(FoxieTypes.MatchReward);
        Assert.Equal((50, 401), (reward.FindNumber("coins"), ItemText.Read(reward.FindText("item")!).Definition));
        // The reward belongs to the level reached and is paid once: the second request brings
        // neither coins nor an item.
        reward = await Ask(FoxieTypes.MatchReward);
        Assert.False(reward.ContainsKey("coins") || reward.ContainsKey("item"), "A new level brings one.");
    }

    [Fact]
    public async Task The_catalogue_brings_the_advertisement_with_its_picture()
    {
        FoxieMessage advertisement = catalogue.FindTable(CatalogueKeys.Advertisement)!;
        Assert.Equal(("Cup", 5), (advertisement.FindTable(AdvertisementKeys.Title)!.FindText("en"), advertisement.FindNumber(AdvertisementKeys.Seconds)));
        // The seed names a file, but the catalogue gives a name that can be loaded from the server
        // like a player's picture.
        Assert.Equal(File.ReadAllBytes(AssetFolder.PathOf("data/backend/avatars/fox.png")), await Load(advertisement.FindText(AdvertisementKeys.Picture)!));
    }

    /// <summary>Whoever is in a room reads its chat, and friends see where they are.</summary>
    [Fact]
    public async Task Nobody_is_in_a_room_without_the_relays_word()
    {
        // The last three are properly signed with the right key, but for another player, for
        // another room, or by Sign instead of SignPlace. A good signature alone doesn't suffice.
        string?[] forged = [null, "", "1.x", WordOf("another player", "room"), WordOf(profile.FindText(ProfileKeys.Id)!, "another room"),
            RelayTicket.Sign(profile.FindText(ProfileKeys.Id)!, clock.GetUtcNow().AddHours(1), relayKey)];
        foreach (string? word in forged)
            Assert.Equal(Refusal.Invalid, await WhyNot(FoxieTypes.RoomNotice, ("room", RoomText.Of("eu", "room")), ("word", word)));
        // None of the refused notices put her into the room, so its chat is closed to her until
        // the right word is given.
        Assert.NotNull(await WhyNot(FoxieTypes.MatchChat, ("text", "Hello"), ("team", 0)));
        Assert.Null(await WhyNot(FoxieTypes.RoomNotice, ("room", RoomText.Of("eu", "room")), ("word", WordOf(profile.FindText(ProfileKeys.Id)!, "room"))));
        Assert.Null(await WhyNot(FoxieTypes.MatchChat, ("text", "Hello"), ("team", 0)));
    }

    /// <summary>
    /// Binds one player to one room for an hour of the manual clock, which the server shares.
    /// </summary>
    string WordOf(string userId, string room) => RelayTicket.SignPlace(userId, room, clock.GetUtcNow().AddHours(1), relayKey);

    async Task Earn(int experience)
    {
        // A new name each time makes each call a match of its own. The five minutes pass between
        // entering and reporting, so the match has lasted a while when its experience comes in.
        string room = Guid.NewGuid().ToString();
        await Ask(FoxieTypes.RoomNotice, ("room", RoomText.Of("eu", room)), ("word", WordOf(profile.FindText(ProfileKeys.Id)!, room)));
        clock.Advance(TimeSpan.FromMinutes(5));
        await Ask(FoxieTypes.MatchExperience, ("experience", experience));
    }

    async Task<byte[]> Load(string picture)
    {
        // Pictures come from the same port as the game's connection. A status other than success
        // throws, so a missing picture fails the test.
        using var http = new HttpClient();
        return await http.GetByteArrayAsync(new Uri($"http://127.0.0.1:{port.Port}{PicturePath.Folder}{picture}"));
    }

    /// <summary>
    /// Null means that the request was accepted, as its answer then has no error number.
    /// </summary>
    async Task<Refusal?> WhyNot(string type, params (string Key, object? Value)[] arguments) =>
        (Refusal?)(await Ask(type, arguments)).FindNumber(FoxieMessage.ErrorKey);

    /// <summary>What is pushed before the answer goes into the profile, as in the game.</summary>
    async Task<FoxieMessage> Ask(string type, params (string Key, object? Value)[] arguments)
    {
        // The id can be the same each time, because Ask waits for one answer before the next
        // request goes out.
        var request = new FoxieMessage(type) { [FoxieMessage.RequestIdKey] = "1" };
        foreach (var (key, value) in arguments)
            request[key] = value;
        await anna.Send(request);
        while (true)
        {
            FoxieMessage message = await anna.Hear($"an answer to {type}");
            if (message.RequestId is not null)
                return message;
            // Merges key by key, so what a push doesn't mention keeps its last known value. Other
            // pushed messages are passed over.
            foreach (var (key, value) in message.Type == FoxieTypes.Profile ? message : [])
                profile[key] = value;
        }
    }
}
