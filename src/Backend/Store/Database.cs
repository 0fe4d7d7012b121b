using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Quorvane.Backend;

/// <summary>
/// One connection to the store's file, with its prepared statements. For one thread at a time. Parameters are <c>?1</c>, <c>?2</c> and
/// so on, in the order of the values.
/// </summary>
public sealed class Database : IDisposable
{
    readonly SqliteConnection connection;
    readonly Dictionary<string, SqliteCommand> prepared = [];

    public Database(string file)
    {
        connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = file, Pooling = false }.ToString());
        connection.Open();

        // Otherwise a statement with a value behind "limit" is planned anew each time, which takes twenty times as long as running it.
        raw.sqlite3_db_config(connection.Handle, raw.SQLITE_DBCONFIG_ENABLE_QPSG, 1, out _);
        Run("pragma foreign_keys = on");
    }

    /// <returns>How many rows were changed.</returns>
    public int Run(string statement, params ReadOnlySpan<object?> values) => Prepare(statement, values).ExecuteNonQuery();

    public List<T> All<T>(string statement, Func<SqliteDataReader, T> read, params ReadOnlySpan<object?> values)
    {
        using SqliteDataReader row = Prepare(statement, values).ExecuteReader();
        var all = new List<T>();
        while (row.Read())
            all.Add(read(row));
        return all;
    }

    /// <summary>The first row; the type's default when there is none.</summary>
    public T? First<T>(string statement, Func<SqliteDataReader, T> read, params ReadOnlySpan<object?> values)
    {
        using SqliteDataReader row = Prepare(statement, values).ExecuteReader();
        return row.Read() ? read(row) : default;
    }

    public bool Any(string statement, params ReadOnlySpan<object?> values) => First(statement, _ => true, values);

    /// <summary>The first column of the first row; 0 when there is none.</summary>
    public long Number(string statement, params ReadOnlySpan<object?> values) => First(statement, row => row.GetInt64(0), values);

    /// <summary>Writes all that is kept into another file, which appears once it is whole and on the disk.</summary>
    public void CopyTo(string file)
    {
        string draft = $"{file}.new";
        File.Delete(draft);
        using (var copy = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = draft, Pooling = false }.ToString()))
        {
            copy.Open();
            connection.BackupDatabase(copy);
        }

        File.Move(draft, file, overwrite: true);
    }

    /// <summary>Ends a transaction without its changes.</summary>
    public void TakeBack()
    {
        try
        {
            Run("rollback");
        }
        catch (SqliteException)
        {
            // Some errors of the disk have ended the transaction already.
        }
    }

    public void Dispose()
    {
        foreach (SqliteCommand command in prepared.Values)
            command.Dispose();
        connection.Dispose();
    }

    SqliteCommand Prepare(string statement, ReadOnlySpan<object?> values)
    {
        if (!prepared.TryGetValue(statement, out SqliteCommand? command))
        {
            command = connection.CreateCommand();
            command.CommandText = statement;
            for (int i = 1; i <= values.Length; i++)
                command.Parameters.Add(new SqliteParameter { ParameterName = $"?{i}" });
            prepared.Add(statement, command);
        }

        for (int i = 0; i < values.Length; i++)
            command.Parameters[i].Value = values[i] ?? DBNull.Value;
        return command;
    }
}
