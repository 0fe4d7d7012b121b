/*
 * Tries the store on real temporary folders: what a change keeps and announces, and which files it
 * agrees to open. The tests of changes run rules through Change, then compare the rows that Read
 * finds with the notices that Announced delivered. The tests of starting open one folder several
 * times and tell by the exact type of the exception why it was refused. xUnit makes a new instance
 * for each test, so each has its own folder, which Dispose deletes at the end.
 */
using System.Data.Common;
using Quorvane.Services.Tests.Support;
using Xunit;

namespace Quorvane.Backend.Tests.Store;

public sealed class StoreTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("store").FullName;
    readonly RecordingLog log = new();

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public async Task A_refused_change_leaves_nothing_behind_and_takes_nothing_else_with_it()
    {
        using Backend.Store store = Open();
        var told = new List<Notice>();
        store.Announced += told.Add;
        // Every third number from 0 to 99 is refused: 34 refusals (0, 3, up to 99) and 66 changes
        // that stay. The throw comes after the insert and the notice, so both have to be taken
        // back.
        Task[] changes = [.. Enumerable.Range(0, 100).Select(number => store.Change(transaction =>
        {
            transaction.Data.Run("insert into groups values (?1, 'x')", $"{number}");
            transaction.Announce(new LobbyRenamed(["somebody"], $"{number}"));
            if (number % 3 == 0)
                throw new RefusedException(Refusal.Invalid);
        }))];
        Task all = Task.WhenAll(changes);
        // WhenAny doesn't throw for the 34 faulted tasks, as awaiting them all would, and the
        // delay turns a change that hangs into a failed test.
        await Task.WhenAny(all, Task.Delay(TimeSpan.FromMinutes(1), TestContext.Current.CancellationToken));
        Assert.True(all.IsCompleted, "A change waits for ever.");

        Assert.Equal(34, changes.Count(change => change.IsFaulted));
        // This count shows that the right rows stayed, the next one that no refused row stayed
        // with them.
        Assert.Equal(66, store.Read(data => data.Number("select count(*) from groups where id % 3 <> 0")));
        Assert.Equal(66, store.Read(data => data.Number("select count(*) from groups")));
        Assert.Equal(66, told.Count);
    }

    [Fact]
    public async Task Nobody_is_told_of_what_could_not_be_kept()
    {
        using Backend.Store store = Open();
        var told = new List<Notice>();
        store.Announced += told.Add;

        // The rule itself goes well; only the commit finds out that the player doesn't exist.
        Task change = store.Change(transaction =>
        {
            transaction.Data.Run("pragma defer_foreign_keys = on");
            transaction.Data.Run("insert into balances values ('nobody', 101, 100)");
            transaction.Announce(new LobbyRenamed(["somebody"], "x"));
        });
        await Assert.ThrowsAnyAsync<DbException>(() => change);
        Assert.Empty(told);

        // A change that goes well afterwards shows that the failed commit hasn't left the store
        // stuck in its old transaction.
        await store.Change(transaction => transaction.Data.Run("insert into groups values ('1', 'x')"));
        Assert.Equal((0, 1), store.Read(data => (data.Number("select count(*) from balances"), data.Number("select count(*) from groups"))));
    }

    [Fact]
    public void Only_one_server_uses_a_folder_and_none_that_is_too_old_for_it()
    {
        using (Open())
            Assert.Throws<IOException>(Open);

        // The store above is closed by now, so what is refused below is the version, not a folder
        // in use.
        using (var data = new Database(Path.Join(folder, "services.db")))
            data.Run("pragma user_version = 1000");
        Assert.Throws<NotSupportedException>(Open);
        // Had the first failed try kept its hold on the folder, this one would end in an
        // IOException instead.
        Assert.Throws<NotSupportedException>(Open);
    }

    /// <summary>Otherwise the second try would blame another server, and the player would look for one.</summary>
    [Fact]
    public void A_start_that_fails_leaves_the_folder_free_for_the_next_one()
    {
        SeedData seeds = SeedData.Load();
        TestAccountData account = seeds.Accounts.TestAccounts[0];
        SeedData broken = seeds with { Accounts = seeds.Accounts with { TestAccounts = [account with { Picture = "missing.png" }] } };
        Assert.Throws<FileNotFoundException>(() => Start(broken));
        Start(seeds).Dispose();

        OnlineServices Start(SeedData data) => new(new OnlineServicesOptions { DataFolder = folder, Seeds = data, HasTestAccounts = true }, log);
    }

    Backend.Store Open() => new(folder, TimeProvider.System, log);

    [Fact]
    public void A_damaged_file_is_named_and_stays_when_it_is_set_aside()
    {
        // This folder and the local Open hide the members of the same names, so this test has to
        // delete its folder itself.
        DirectoryInfo folder = Directory.CreateTempSubdirectory("damaged");
        string file = Path.Join(folder.FullName, "services.db");
        // An SQLite file begins with a fixed text, so 8192 bytes of 7 can't pass for one.
        byte[] noise = [.. Enumerable.Repeat((byte)7, 8192)];
        File.WriteAllBytes(file, noise);
        DamagedStoreException damage = Assert.Throws<DamagedStoreException>(Open);
        Assert.Contains(file, damage.Message, StringComparison.Ordinal);
        string aside = damage.SetAside();
        Open().Dispose();
        Assert.Equal(noise, File.ReadAllBytes(aside));
        folder.Delete(recursive: true);

        Backend.Store Open() => new(folder.FullName, TimeProvider.System, new RecordingLog());
    }
}
