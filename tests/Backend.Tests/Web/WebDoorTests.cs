/*
 * Tests the door that the game's websocket and plain web requests come through, on a real port of
 * this machine. The constructor starts the services with both kinds of clients on one RpcDoor, and
 * each test then connects WebPlayers or sends raw requests. A log-in is answered either with a
 * frame that holds the profile or with a bare digit that says why not, and the tests tell the two
 * apart by Fudge.FrameStart. The services, their folder and their log are shared by all
 * connections of a test.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Quorvane.Backend.Rpc;
using Quorvane.Backend.Web;
using Quorvane.Services.Tests.Support;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Backend.Tests.Web;

public sealed class WebDoorTests : IAsyncLifetime
{
    readonly string folder = Directory.CreateTempSubdirectory("web").FullName;
    readonly RecordingLog log = new();
    readonly OnlineServices services;
    readonly RpcDoor port;

    public WebDoorTests()
    {
        services = new OnlineServices(new OnlineServicesOptions { DataFolder = folder, HasTestAccounts = true, HasNoLimitOfAccounts = true }, log);
        // Port 0 lets the system choose a free one, so that tests can run side by side; the chosen
        // one is read from port.Port.
        port = new RpcDoor(new RpcDoorSettings { Port = 0 }, log);
        _ = new RpcServices(services, port);
        _ = new WebServices(services, new WebDoor(port, log));
        // Starts only when both kinds of services are attached, so that no client meets a door
        // with nothing behind it.
        port.Start();
    }

    public ValueTask InitializeAsync() => ValueTask.CompletedTask;

    public async ValueTask DisposeAsync()
    {
        // The door closes first, so that no request reaches services that are gone, and the folder
        // goes last, when the database in it is closed.
        await port.DisposeAsync();
        services.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public async Task Only_those_get_in_who_may_and_a_newer_log_in_takes_the_place_of_the_older()
    {
        using WebPlayer anna = await new WebPlayer("anna").Connect(port.Port);
        string id = ((FoxieMessage)anna.Read(await anna.LogIn())["1"]!).FindText(ProfileKeys.Id)!;

        // The wrong password is answered with 1. A version that is too low and one that isn't a
        // number are both answered with 2.
        foreach (var (password, version, answer) in new[] { ("wrong", "9.0.0", "1"), (null, "0.0.1", "2"), (null, "new", "2") })
        {
            using WebPlayer refused = await new WebPlayer("anna").Connect(port.Port);
            Assert.Equal(answer, await refused.LogIn(password, version));
        }

        using WebPlayer newer = await new WebPlayer("anna").Connect(port.Port);
        Assert.Equal(id, ((FoxieMessage)newer.Read(await newer.LogIn())["1"]!).FindText(ProfileKeys.Id));
        string? last = null;
        // ReadText returns null once the line is closed, so this loop also proves that the older
        // line was cut. The last text before that has to be the 3.
        while (await anna.ReadText() is { } text)
            last = text;
        Assert.Equal("3", last);
        // The end of the older line must not take the player offline, since the newer one still
        // stands.
        Assert.True(services.Players.IsOnline(id));

        // The ban is written straight into the database while the services run, so the next log-in
        // has to look there and can't rely on what was read at the start.
        using (var data = new Database(Path.Join(folder, "services.db")))
            data.Run("insert into bans values (?1)", id);
        using WebPlayer banned = await new WebPlayer("anna").Connect(port.Port);
        Assert.Equal("0", await banned.LogIn());
        using WebPlayer master = await new WebPlayer("boris").Connect(port.Port);
        await master.LogIn();
        // Another player, such as the master of a lobby, learns that the banned one has to be
        // removed, while the next request shows that the asker may stay.
        Assert.Equal(1, (await master.Ask(new FoxieMessage(FoxieTypes.CheckRemoval) { ["userId"] = id })).FindNumber("remove"));
        Assert.Equal(0, (await master.Ask(new FoxieMessage(FoxieTypes.CheckRoom))).FindNumber("leave"));
    }

    /// <summary>A typed name that nobody has is a slip of the pen, unless its player has asked for an account.</summary>
    [Fact]
    public async Task A_typed_name_gets_an_account_only_from_whoever_asks_for_one()
    {
        // The order matters: the first try finds no account and is turned away, the second asks
        // for one and gets it, and the third gets in without asking because the account exists by
        // then.
        foreach (var (asks, isIn) in new[] { (false, false), (true, true), (false, true) })
        {
            using WebPlayer vesna = await new WebPlayer("Vesna").Connect(port.Port);
            Assert.Equal(isIn, (await vesna.LogIn("correct horse", asksForAccount: asks)).StartsWith(Fudge.FrameStart, StringComparison.Ordinal));
        }
    }

    /// <summary>It tries again later. Its player has typed nothing that could be wrong.</summary>
    [Fact]
    public async Task A_game_that_comes_too_often_by_itself_gets_no_answer()
    {
        string secret = new('a', 64), wrong = new('b', 64);
        Assert.StartsWith(Fudge.FrameStart, await LogIn(secret), StringComparison.Ordinal);
        Assert.Equal("1", await LogIn(wrong));
        // With the one above, these make ten wrong tries.
        for (int i = 0; i < 9; i++)
            await LogIn(wrong);
        // Even the right secret gets an empty answer now, so the limit is checked whatever the
        // password is.
        Assert.Equal("", await LogIn(secret));
        // A short password counts as typed by a person, who is still told that it is wrong.
        Assert.Equal("1", await LogIn("typed"));

        async Task<string> LogIn(string password)
        {
            using WebPlayer player = await new WebPlayer("vesna").Connect(port.Port);
            // The await is needed here: returning the task itself would dispose the player before
            // the answer has come.
            return await player.LogIn(password);
        }
    }

    [Fact]
    public async Task Pictures_are_there_for_the_game_but_nothing_is_for_web_pages()
    {
        string picture = services.Players.Get("10000001").AvatarId;

        Assert.Equal((HttpStatusCode.OK, true), await Get(PicturePath.Folder + picture));
        Assert.Equal((HttpStatusCode.NotFound, false), await Get($"{PicturePath.Folder}nobody"));
        Assert.Equal((HttpStatusCode.NotFound, false), await Get("/../services.db"));
        // Browsers add an Origin header when a page of another site asks. The same picture that
        // was given out above is refused with it.
        Assert.Equal((HttpStatusCode.Forbidden, false), await Get(PicturePath.Folder + picture, "https://example.com"));
    }

    [Fact]
    public async Task Nothing_that_a_client_sends_harms_another()
    {
        using WebPlayer honest = await new WebPlayer("honest").Connect(port.Port);
        await honest.LogIn();
        // A fixed seed makes the same choices in each run, so a round that fails can be repeated.
        var random = new Random(3);
        string[] heads =
        [
            "GET ", "GET /\r\n\r\n", "GET / HTTP/1.1\r\nUpgrade: websocket\r\n\r\n", $"GET /{new string('x', 20_000)}",
            "GET / HTTP/1.1\r\nUpgrade: websocket\r\nSec-WebSocket-Key: x\r\n\r\n\u0001\u00ff\u0003noise",
        ];
        // Rounds take turns: 0, 3, 6 send a broken start of a request, 1, 4, 7 do damage after
        // logging in, and 2, 5, 8 do it without. The remainder by 7 lets the same few names come
        // back again and again.
        for (int round = 0; round < 300; round++)
        {
            if (round % 3 == 0)
            {
                using var raw = new TcpClient();
                await raw.ConnectAsync(IPAddress.Loopback, port.Port);
                await raw.GetStream().WriteAsync(Encoding.Latin1.GetBytes(heads[random.Next(heads.Length)]));
            }
            else
            {
                using WebPlayer hostile = await new WebPlayer($"hostile{round % 7}").Connect(port.Port);
                if (round % 3 == 1)
                    await hostile.LogIn();
                await Damage(hostile, random);
            }

            // Asked after each round, so that a failure points to the round that caused it.
            Assert.Equal(0, (await honest.Ask(new FoxieMessage(FoxieTypes.CheckRoom))).FindNumber("leave"));
        }

        // An honest player who still gets answers isn't enough: bad input has to be refused as
        // such, and not end as an unexpected failure in the log.
        Assert.DoesNotContain(log.Lines, line => line.Contains("failed for", StringComparison.Ordinal));
    }

    /// <summary>Some of it can be read, but makes no sense; the rest is noise.</summary>
    static async Task Damage(WebPlayer hostile, Random random)
    {
        // Besides wrong types and extreme numbers, there is half of a surrogate pair, which has no
        // valid form in UTF-8, and a text made of control and separator signs.
        object?[] values = [null, "", "1", -1, long.MaxValue, 0.5, true, new[] { 1 }, new FoxieMessage(), new string('\ud800', 50), "\0%;#"];
        string[] types =
        [
            FoxieTypes.GetMessages, FoxieTypes.PlayerStats, FoxieTypes.RoomNotice, FoxieTypes.MatchExperience, FoxieTypes.SetLobbyProperty,
            FoxieTypes.WatchMarket, FoxieTypes.GetSales, FoxieTypes.GetClosedRequests, FoxieTypes.OpenSale, FoxieTypes.BuySale, FoxieTypes.OpenPurchase, "x", "",
        ];
        try
        {
            for (int i = 0; i < 20; i++)
            {
                var message = new FoxieMessage(types[random.Next(types.Length)]) { [FoxieMessage.RequestIdKey] = "1" };
                // Each message carries the fields of all these types at once, so whichever type is
                // drawn finds its own keys, filled with values that seldom fit.
                foreach (string key in new[] { "userId", "text", "page", "pageSize", "player", "weapons", "room", "experience", "property", "value", "id", "price", "count", "kind", "own", "afterId", "afterPrice" })
                    message[key] = values[random.Next(values.Length)];
                await hostile.Send(message);
            }

            // Stays below 0xD800, where the surrogates begin, so the text can be sent as it is; it
            // may also be empty.
            await hostile.SendText(new string([.. Enumerable.Range(0, random.Next(2000)).Select(_ => (char)random.Next(0xD800))]));
            // Waits until the line is closed, so that the services have dealt with the noise
            // before the honest player asks.
            while (await hostile.ReadText() is not null)
            {
                // It answers what it could read, and closes the line at the noise.
            }
        }
        catch (Exception error) when (error is System.Net.WebSockets.WebSocketException or IOException)
        {
            // Cut off at once.
        }
    }

    async Task<(HttpStatusCode Status, bool HasContent)> Get(string path, string? origin = null)
    {
        using var http = new HttpClient();
        using var request = new HttpRequestMessage(HttpMethod.Get, new Uri($"http://127.0.0.1:{port.Port}{path}"));
        if (origin is not null)
            request.Headers.Add("Origin", origin);
        using HttpResponseMessage answer = await http.SendAsync(request);
        // SendAsync doesn't throw for 403 or 404, so refusals come back as a status like any other
        // answer.
        return (answer.StatusCode, (await answer.Content.ReadAsByteArrayAsync()).Length > 0);
    }
}
