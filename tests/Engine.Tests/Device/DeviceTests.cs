/*
 * Checks what a device keeps on disk, namely its id, its preferences and the log files, and which
 * addresses it opens. Each test has its own temporary folder, and Start opens worlds over it, so
 * that two worlds stand for two windows or for two runs of the game. Files, directories and a held
 * lock are put in the way to imitate damage, a full disk or a busy one, and LineLog collects what
 * is reported. The using declarations end the worlds before Dispose deletes the folder.
 */
using Microsoft.Extensions.Logging;
using Xunit;

namespace Quorvane.Engine.Tests;

public sealed class DeviceTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory().FullName;
    readonly LineLog log = new();

    [Fact]
    public void What_was_committed_is_there_the_next_time()
    {
        string id;
        using (World first = Start())
        {
            id = first.Device.Id;
            first.Device.Preferences["volume"] = "0.5";
            first.Device.Preferences["language"] = "en";
            first.Device.Preferences.Commit();
            first.Device.Preferences["volume"] = "1";   // never committed

            // A second window changes something else; neither loses the other's value.
            using World second = Start();
            second.Device.Preferences["language"] = null;
            second.Device.Preferences["name"] = "Ann \"A\" Ü";
            first.Device.Preferences["sound"] = "on";
            second.Device.Preferences.Commit();
            // This writes volume 1 as well, and has to keep what the second window has just
            // written: language stays removed, although this window itself had set it to "en".
            first.Device.Preferences.Commit();
        }

        using World later = Start();
        TextStore preferences = later.Device.Preferences;
        Assert.Equal(("1", null, "Ann \"A\" Ü", "on"), (preferences["volume"], preferences["language"], preferences["name"], preferences["sound"]));
        Assert.Equal(id, later.Device.Id);
        Assert.Empty(log.Lines);

        // The settings are kept under it.
        File.WriteAllText(Path.Combine(folder, "device-id"), "\0\0\0\0");
        using World damaged = Start();
        // The id file now holds four zero characters, yet the same id comes back, so the id must
        // not depend on that file alone.
        Assert.Equal(id, damaged.Device.Id);
    }

    [Fact]
    public async Task Windows_that_write_in_the_same_moment_lose_nothing()
    {
        const int changes = 30;
        using var moment = new Barrier(2);
        await Task.WhenAll(Task.Run(() => Change("first")), Task.Run(() => Change("second")));

        using World later = Start();
        // With 30 changes in each window, 60 keys must be found. A commit that put its own view
        // over the other window's would make the sum smaller.
        Assert.Equal(2 * changes, Enumerable.Range(0, changes).Sum(i => Count($"first {i}") + Count($"second {i}")));
        Assert.DoesNotContain(log.Lines, static line => line.Contains("damaged", StringComparison.Ordinal));

        int Count(string key) => later.Device.Preferences[key] == null ? 0 : 1;

        void Change(string window)
        {
            using World world = Start();
            for (int i = 0; i < changes; i++)
            {
                // Both tasks meet before each change, so their commits fall close together. If one
                // of them fails, the other goes on after the time limit instead of hanging.
                moment.SignalAndWait(TimeSpan.FromSeconds(30));
                // Long values let the file grow to more than 60,000 characters, which gives a
                // reader more chance to meet a half-written one.
                world.Device.Preferences[$"{window} {i}"] = new string('x', 1000);
                Assert.True(Patience.Until(world.Device.Preferences.Commit));   // a slow disk refuses some
            }
        }
    }

    [Theory]
    [InlineData("{ \"volume\": \"0.")]
    [InlineData("[1, 2]")]
    [InlineData("{ \"volume\": null }")]
    [InlineData("")]
    public void A_damaged_file_is_kept_aside_and_defaults_are_used(string content)
    {
        string file = Path.Combine(folder, "preferences.json");
        // The second round damages a file that the first had committed properly. Its copy has to
        // get the next number, and the log one more line.
        for (int time = 1; time <= 2; time++)
        {
            File.WriteAllText(file, content);
            using World world = Start();
            Assert.Null(world.Device.Preferences["volume"]);
            Assert.Equal(content, File.ReadAllText($"{file}.damaged{time}"));
            Assert.Equal(time, log.Lines.Count);
            world.Device.Preferences["volume"] = "1";
            world.Device.Preferences.Commit();
        }
    }

    [Fact]
    public void While_the_disk_takes_nothing_changes_hold_for_the_run_and_are_kept_later()
    {
        // A directory that has the name of the new file makes writing it fail, as a full disk
        // would.
        string obstacle = Directory.CreateDirectory(Path.Combine(folder, "preferences.json.new")).FullName;
        using World world = Start();
        TextStore preferences = world.Device.Preferences;
        preferences["volume"] = "0.5";
        preferences.Commit();
        Assert.Equal("0.5", preferences["volume"]);
        Assert.Single(log.Lines);

        Directory.Delete(obstacle);
        // The value is not set again here, so the change that failed must still be waiting in the
        // store. Success adds no line to the log.
        preferences.Commit();
        using World later = Start();
        Assert.Equal("0.5", later.Device.Preferences["volume"]);
        Assert.Single(log.Lines);
    }

    /// <summary>A hint that went for good was noted on the disk, and a frame of a fight waited for it.</summary>
    [Fact]
    public void Texts_can_be_read_and_changed_while_the_disk_is_busy()
    {
        using World world = Start();
        TextStore preferences = world.Device.Preferences;
        Assert.Contains(Enumerable.Range(0, 5), _ => IsFree());   // this machine may be busier than the disk
        // The commit in IsFree may have gathered its values before 0.7 was set, so this one makes
        // sure that it reaches the disk.
        preferences.Commit();
        using World later = Start();
        Assert.Equal("0.7", later.Device.Preferences["volume"]);

        bool IsFree()
        {
            preferences["volume"] = "0.5";
            Task<bool> commit;
            using (new FileStream(Path.Combine(folder, "preferences.json.lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None))
            {
                // The lock file is held without sharing, so the commit has to wait on its own
                // thread, and the pause gives it time to get there. Setting 0.7 must not wait
                // along with it: otherwise the lock would be released only after the commit had
                // given up and returned false.
                commit = Task.Run(preferences.Commit);
                Thread.Sleep(100);
                preferences["volume"] = "0.7";
            }

            return commit.GetAwaiter().GetResult();   // whoever waited for it to give up comes too late
        }
    }

    /// <summary>The process ends then, and the last change was lost.</summary>
    [Fact]
    public void Who_quits_while_the_disk_is_busy_finds_their_changes_next_time()
    {
        using World world = Start();
        world.Background.IsOnTheSpot = false;
        var busy = new FileStream(Path.Combine(folder, "preferences.json.lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        // Dispose itself sets the lock free through this event. Released later, it would leave the
        // commit nothing to succeed with; released earlier, the disk would not be busy when the
        // player quits.
        world.Disposing += busy.Dispose;   // before the device has its turn
        world.Device.Preferences["volume"] = "0.5";
        Task<bool> commit = world.Device.Preferences.CommitBeside();
        world.Dispose();
        // Dispose has to wait for the commit that runs beside it. If it returned earlier, the
        // process could end in the middle of the write.
        Assert.True(commit.IsCompleted);
    }

    /// <summary>The window vanished as soon as it had appeared.</summary>
    [Fact]
    public void Who_starts_first_on_a_full_disk_can_play()
    {
        foreach (string file in (string[])["device-id", "preferences.json"])
            Directory.CreateDirectory(Path.Combine(folder, $"{file}.new"));
        using World world = Start();
        Assert.True(Guid.TryParse(world.Device.Id, out _));
        // Two blocked files give two lines and no exception, and the id is a proper one although
        // it could not be saved.
        Assert.Equal(2, log.Lines.Count);
    }

    [Fact]
    public void A_world_without_a_folder_leaves_nothing_behind()
    {
        using var world = new World();
        world.Device.Preferences["volume"] = "1";
        world.Device.Preferences.Commit();
        string temporary = world.Device.DataFolder;
        Assert.True(Directory.Exists(temporary));
        // The using declaration disposes the world once more at the end, so a second call has to
        // be harmless.
        world.Dispose();
        Assert.False(Directory.Exists(temporary));
    }

    [Fact]
    public void Only_web_pages_are_opened()
    {
        using World world = Start();
        var opened = new List<string>();
        // Takes the place of the real browser, so that no page opens and the list shows what would
        // have been opened.
        world.Device.Browser = page => opened.Add(page.AbsoluteUri);
        Assert.True(world.Device.OpenAddress("https://example.org/news"));
        foreach (string address in (string[])["file:///etc/passwd", "calculator", "", "javascript:alert(1)"])
            Assert.False(world.Device.OpenAddress(address));
        // Returning false is not enough: a refused address must not have reached the delegate
        // either.
        Assert.Equal(["https://example.org/news"], opened);
    }

    [Fact]
    public void The_log_keeps_the_last_run_and_gives_each_window_a_file()
    {
        for (int run = 1; run <= 2; run++)
        {
            using var first = new ApplicationLog(folder, isVerbose: false);
            // The first log still holds game.log, so this one writes to game-2.log. When the
            // second run begins, the text of run 1 moves to game.previous.log.
            using var second = new ApplicationLog(folder, isVerbose: false);
            first.CreateLogger("game").LogError(new InvalidOperationException("no ammunition"), "Run {Run} failed", run);
            // Debug messages are dropped unless the log is verbose, which is why game-2.log is
            // expected to exist and be empty.
            second.CreateLogger("game").LogDebug("not of interest");
        }

        Assert.Matches("^[-0-9]+ [:.0-9]+ Error game: Run 2 failed\\s+System.InvalidOperationException: no ammunition", File.ReadAllText(Path.Combine(folder, "game.log")));
        Assert.Contains("Run 1 failed", File.ReadAllText(Path.Combine(folder, "game.previous.log")), StringComparison.Ordinal);
        Assert.Equal("", File.ReadAllText(Path.Combine(folder, "game-2.log")));
    }

    /// <summary>Players open it in word processors when somebody asks them for it, and start the game again.</summary>
    [Fact]
    public void A_log_that_cannot_be_written_keeps_nobody_from_playing()
    {
        // A directory cannot be opened as a log file. The log must bear that silently and still
        // count as the first window.
        Directory.CreateDirectory(Path.Combine(folder, "game.log"));
        using var held = new ApplicationLog(folder, isVerbose: false);
        held.CreateLogger("game").LogError("nobody reads it");
        Assert.Equal(1, held.Window);
    }

    /// <summary>The first window's player is not that of the second.</summary>
    [Fact]
    public async Task Who_closes_the_game_and_starts_it_at_once_has_the_same_window_again()
    {
        var closing = new ApplicationLog(folder, isVerbose: false);
        // After the farewell, a new log waits for this one to end instead of becoming window 2.
        // Without it, as with the two logs at the end, the second does become window 2.
        closing.SayFarewell();
        Task<int> next = Task.Run(() =>
        {
            using var log = new ApplicationLog(folder, isVerbose: false);
            return log.Window;
        }, TestContext.Current.CancellationToken);
        // Gives the task time to begin while the old log is still open; otherwise there would be
        // nothing to wait for.
        await Task.Delay(200, TestContext.Current.CancellationToken);
        closing.Dispose();
        Assert.Equal(1, await next);
        using var first = new ApplicationLog(folder, isVerbose: false);
        using var second = new ApplicationLog(folder, isVerbose: false);
        Assert.Equal(2, second.Window);
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);

    World Start() => new(new WorldOptions { DataFolder = folder, Log = log });

    /// <summary>
    /// Keeps the formatted text of each message whatever its level, so tests that count lines count
    /// debug messages too.
    /// </summary>
    sealed class LineLog : ILogger
    {
        public List<string> Lines { get; } = [];

        public IDisposable? BeginScope<TState>(TState state)
            where TState : notnull => null;

        public bool IsEnabled(LogLevel logLevel) => true;

        public void Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter) =>
            Lines.Add(formatter(state, exception));
    }
}
