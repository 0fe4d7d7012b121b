using System.Collections.Concurrent;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.Logging;
using SQLitePCL;

namespace Quorvane.Backend;

/// <summary>
/// Keeps everything in one file. One thread carries out all changes, one after the other, so rules need no locks; whatever waits
/// meanwhile shares a commit, and nobody gets an answer before the commit has reached the disk. Reading goes on beside it.
/// </summary>
public sealed class Store : IDisposable
{
    const int MostInOneCommit = 256;

    readonly BlockingCollection<Job> jobs = [];
    readonly ConcurrentBag<Database> readers = [];
    readonly Database data;
    readonly FileStream claim;
    readonly string file;
    readonly TimeProvider time;
    readonly ILogger log;
    readonly Thread worker;

    /// <exception cref="IOException">Another server uses the folder.</exception>
    /// <exception cref="DamagedStoreException">The file can't be read.</exception>
    /// <exception cref="NotSupportedException">The file was written by a newer version.</exception>
    public Store(string folder, TimeProvider time, ILogger log)
    {
        this.time = time;
        this.log = log;
        Directory.CreateDirectory(folder);
        file = Path.Combine(folder, "services.db");
        claim = Claim(folder);
        try
        {
            data = new Database(file);
            data.First("pragma journal_mode = wal", _ => true);
            data.Run("pragma synchronous = full");
            Schema.Update(data, file, Schema.Steps, log);
        }
        catch (Exception error)
        {
            data?.Dispose();
            claim.Dispose();
            if (error is SqliteException { SqliteErrorCode: raw.SQLITE_CORRUPT or raw.SQLITE_NOTADB })
                throw new DamagedStoreException(file, error);
            throw;
        }

        worker = new Thread(Work) { IsBackground = true, Name = "store" };
        worker.Start();
    }

    /// <summary>Raised in the order of the changes, on the store's own thread: pass it on, don't wait.</summary>
    public event Action<Notice>? Announced;

    /// <summary>Whether a server keeps its things there at this moment.</summary>
    public static bool IsInUse(string folder)
    {
        try
        {
            Claim(folder).Dispose();
            return false;
        }
        catch (IOException)
        {
            return Directory.Exists(folder);
        }
        catch (UnauthorizedAccessException)
        {
            return false;   // no server of this player can keep anything there
        }
    }

    /// <summary>Carries out a change. The task ends when it is on the disk and its notices are out.</summary>
    /// <exception cref="RefusedException">A rule refused it; then nothing was changed.</exception>
    public Task<T> Change<T>(Func<Transaction, T> rule)
    {
        var job = new Job<T>(rule);
        jobs.Add(job);
        return job.Done;
    }

    /// <inheritdoc cref="Change{T}(Func{Transaction, T})"/>
    public Task Change(Action<Transaction> rule) => Change(transaction =>
    {
        rule(transaction);
        return true;
    });

    /// <summary>Reads at once, on the caller's thread, what was kept at this moment.</summary>
    public T Read<T>(Func<Database, T> read)
    {
        if (!readers.TryTake(out Database? reader))
        {
            reader = new Database(file);
            reader.Run("pragma query_only = on");
        }

        reader.Run("begin");
        try
        {
            return read(reader);
        }
        finally
        {
            reader.Run("rollback");
            readers.Add(reader);
        }
    }

    /// <summary>Carries out what was asked for so far.</summary>
    public void Dispose()
    {
        if (jobs.IsAddingCompleted)
            return;
        jobs.CompleteAdding();
        worker.Join();
        foreach (Database reader in readers)
            reader.Dispose();
        data.Dispose();
        claim.Dispose();
    }

    static FileStream Claim(string folder) => new(Path.Combine(folder, "services.lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);

    void Work()
    {
        var batch = new List<Job>();
        foreach (Job first in jobs.GetConsumingEnumerable())
        {
            batch.Clear();
            batch.Add(first);
            try
            {
                data.Run("begin immediate");
                Run(first);
                while (batch.Count < MostInOneCommit && jobs.TryTake(out Job? next))
                {
                    batch.Add(next);
                    Run(next);
                }

                data.Run("commit");
            }
            catch (Exception error)
            {
                log.LogCritical(error, "The services can't keep anything in {File}. Free some space, or check the disk.", file);
                for (int i = batch.Count - 1; i >= 0; i--)
                    batch[i].Fail(error);
                data.TakeBack();
            }

            foreach (Job job in batch)
            {
                foreach (Notice notice in job.Transaction?.Notices ?? [])
                    Announce(notice);
                job.Finish();
            }
        }
    }

    void Run(Job job)
    {
        data.Run("savepoint job");
        if (!job.Run(new Transaction(data, time.GetUtcNow())))
            data.Run("rollback to job");
        data.Run("release job");
    }

    void Announce(Notice notice)
    {
        try
        {
            Announced?.Invoke(notice);
        }
        catch (Exception error)
        {
            log.LogError(error, "Players weren't told: {Notice}", notice);
        }
    }

    abstract class Job
    {
        /// <summary>Null before it ran.</summary>
        public Transaction? Transaction { get; protected set; }

        /// <returns>False when its changes must be taken back.</returns>
        public abstract bool Run(Transaction transaction);

        public abstract void Fail(Exception error);

        public abstract void Finish();
    }

    sealed class Job<T>(Func<Transaction, T> rule) : Job
    {
        readonly TaskCompletionSource<T> done = new(TaskCreationOptions.RunContinuationsAsynchronously);
        T? result;
        Exception? failure;

        public Task<T> Done => done.Task;

        public override bool Run(Transaction transaction)
        {
            Transaction = transaction;
            try
            {
                result = rule(transaction);
                return true;
            }
            catch (Exception error)
            {
                Fail(error);
                return false;
            }
        }

        public override void Fail(Exception error)
        {
            failure ??= error;
            Transaction?.TakeBack();
        }

        public override void Finish()
        {
            if (failure is null)
                done.SetResult(result!);
            else
                done.SetException(failure);
        }
    }
}
