/*
 * Runs the online services in a temporary folder without any network, for tests that call the
 * rules directly. Open builds the services on the folder, the manual clock and the seeded random
 * bytes, collects what they announce in Notices, and adds a door that says who is online. That
 * door only looks into the connected set, so Connect and Disconnect change the set first and then
 * have the presence checked.
 */
using Quorvane.Services.Tests.Support;

namespace Quorvane.Backend.Tests.Support;

/// <summary>The rules without doors: a fresh store, a clock that the test moves, and luck that repeats itself.</summary>
sealed class TestServices : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("services").FullName;
    readonly HashSet<string> connected = [];
    readonly Random random = new(11);

    readonly SeedData? seeds;

    public TestServices(SeedData? seeds = null)
    {
        // Open reads the seeds, so they have to be set before it is called.
        this.seeds = seeds;
        Rules = Open();
    }

    public static byte[] RelayKey { get; } = [1, 2, 3, 4];

    public OnlineServices Rules { get; private set; }

    public ManualClock Clock { get; } = new();

    public RecordingLog Log { get; } = new();

    /// <summary>What players were told since the last <see cref="Hear"/>.</summary>
    public List<Notice> Notices { get; } = [];

    /// <summary>Makes a player who is online.</summary>
    public async Task<string> Join(string name)
    {
        string id = await Rules.Accounts.Create(name);
        await Connect(id);
        // Drops what creating and connecting the player has announced, and also everything that
        // others haven't heard yet: join all players before the step under test.
        Notices.Clear();
        return id;
    }

    public Task Connect(string playerId)
    {
        lock (connected)
            connected.Add(playerId);
        return Rules.Players.CheckPresence(playerId, new GameVersion("game", "1"));
    }

    public Task Disconnect(string playerId)
    {
        lock (connected)
            connected.Remove(playerId);
        return Rules.Players.CheckPresence(playerId);
    }

    /// <summary>Notices in the order in which they went out, without those about presence; forgets them.</summary>
    public string[] Hear(string playerId)
    {
        // Notices about the inventory and a player's own notices are left out too.
        string[] heard = [.. Notices.Where(notice => notice is not PresenceChanged and not InventoryChanged and not OwnNotice && notice.To.Contains(playerId)).Select(notice => notice.GetType().Name)];
        // A notice to several players stays, so that the others can hear it as well; a second call
        // for the same player returns it again.
        Notices.RemoveAll(notice => notice.To.Count == 1 && notice.To.Contains(playerId));
        return heard;
    }

    /// <summary>
    /// Opens the same folder again, so what was stored is still there. The clock, the connected
    /// players and the notices live here and outlast it.
    /// </summary>
    public void Restart()
    {
        Rules.Dispose();
        Rules = Open();
    }

    public void Dispose()
    {
        Rules.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    OnlineServices Open()
    {
        var options = new OnlineServicesOptions { DataFolder = folder, Seeds = seeds, Time = Clock, NewBytes = NewBytes, HasTestAccounts = true, RelayKey = RelayKey };
        var opened = new OnlineServices(options, Log);
        opened.Announced += Notices.Add;
        opened.Players.AddDoor(id =>
        {
            // The services may ask from another thread while a test connects somebody.
            lock (connected)
                return connected.Contains(id);
        });
        return opened;
    }

    byte[] NewBytes(int count)
    {
        byte[] bytes = new byte[count];
        lock (random)
            random.NextBytes(bytes);
        return bytes;
    }
}
