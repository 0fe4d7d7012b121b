/*
 * Creates a database in the first layout, notes its rows as text, and runs Schema.Update on it
 * with one more step that rebuilds the accounts table. A sound step must keep all rows, the links
 * between tables and a usable copy of the old store. A step that loses accounts must be refused
 * with the data unchanged. Both tests compare the result of Everything with what the constructor
 * noted before the update.
 */
using Microsoft.Data.Sqlite;
using Quorvane.Services.Tests.Support;
using Quorvane.Vorn;
using Xunit;

namespace Quorvane.Backend.Tests.Store;

/// <summary>A store from the first release, on its way to later layouts.</summary>
public sealed class SchemaTests : IDisposable
{
    /// <summary>What a table needs whose columns can't be added to it.</summary>
    const string RebuildAccounts =
        """
        create table new_accounts (
            id text primary key,
            login_name text unique,
            name text not null,
            search_name text not null,
            avatar_id text not null default '',
            device_token text not null default '',
            created integer not null) strict;
        insert into new_accounts select id, null, name, search_name, avatar_id, device_token, created from accounts;
        drop table accounts;
        alter table new_accounts rename to accounts;
        """;

    readonly string folder = Directory.CreateTempSubdirectory("schema").FullName;
    readonly RecordingLog log = new();
    readonly Database data;
    readonly string[] before;

    public SchemaTests()
    {
        data = new Database(StoreFile);
        data.Run(File.ReadAllText(Path.Join(AppContext.BaseDirectory, "Store", "FirstLayout.sql")));
        before = Everything(data);
    }

    string StoreFile => Path.Join(folder, "services.db");

    public void Dispose()
    {
        data.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public async Task Players_keep_everything_when_their_accounts_are_rebuilt()
    {
        Schema.Update(data, StoreFile, [.. Schema.Steps, RebuildAccounts], log);

        // The rebuilt table has a login_name, but it is null, and Values leaves nulls out. So the
        // rows read as they did before.
        Assert.Equal(before, Everything(data));
        // Foreign keys must still work against the rebuilt table: an unknown player is refused,
        // and deleting an account takes its items along.
        Assert.Throws<SqliteException>(() => data.Run("insert into balances values ('nobody', 101, 100)"));
        data.Run("delete from accounts where id = '10000002'");
        Assert.False(data.Any("select 1 from items where player = '10000002'"));

        // The copy still has version 1 and as many rows as before the update. The block closes it
        // before the file is moved.
        using (var copy = new Database(Schema.CopyOf(StoreFile, 1)))
            Assert.Equal((1, before.Length), (copy.Number("pragma user_version"), Everything(copy).Length));

        // The copy is a whole store: a server starts with it and updates it in its turn.
        string copied = Directory.CreateDirectory(Path.Join(folder, "copied")).FullName;
        File.Move(Schema.CopyOf(StoreFile, 1), Path.Join(copied, "services.db"));
        using var services = new OnlineServices(new OnlineServicesOptions { DataFolder = copied }, log);
        // The underscores don't change the number, which is 9988050.
        Assert.Equal(99_880_50, services.Inventory.Of("10000001").Balances[CurrencyType.Coins]);
        await services.Inventory.Consume("10000001", itemId: 10, count: 7);
    }

    [Fact]
    public void An_update_that_would_leave_belongings_without_an_owner_changes_nothing()
    {
        // Copies a single account, so that what belongs to any other one would point to an account
        // that is gone.
        string careless = RebuildAccounts.Replace("from accounts;", "from accounts where id = '10000001';", StringComparison.Ordinal);

        var error = Assert.Throws<InvalidDataException>(() => Schema.Update(data, StoreFile, [.. Schema.Steps, careless], log));

        Assert.Contains("accounts", error.Message, StringComparison.Ordinal);
        // The error came with a full rollback: the old rows are all there, including the accounts
        // that the step left out.
        Assert.Equal(before, Everything(data));
    }

    /// <summary>Every row of every table, without the order of the columns.</summary>
    static string[] Everything(Database data) =>
    [
        .. data.All("select name from sqlite_schema where type = 'table' and name <> 'sqlite_sequence' order by name", row => row.GetString(0))
            .SelectMany(table => data.All($"select * from \"{table}\"", row => $"{table}: {string.Join(", ", Values(row).Order(StringComparer.Ordinal))}"))
            .Order(StringComparer.Ordinal),
    ];

    /// <summary>
    /// Pairs each value with its column's name, so that sorting the pairs makes column order
    /// irrelevant. Nulls are dropped: a row with the name Anna and no login_name gives just "name
    /// Anna". Bytes become hex, since a byte array would otherwise print as its type name and
    /// differences would go unseen.
    /// </summary>
    static IEnumerable<string> Values(SqliteDataReader row) => Enumerable.Range(0, row.FieldCount)
        .Where(column => !row.IsDBNull(column))
        .Select(column => $"{row.GetName(column)} {(row.GetValue(column) is byte[] bytes ? Convert.ToHexString(bytes) : row.GetValue(column))}");
}
