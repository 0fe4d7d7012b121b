using System.Text.Json;
using Microsoft.Extensions.Logging;

namespace Quorvane.Engine;

/// <summary>
/// Texts by key in a file. Changes are there at once for who reads them here, and on the disk after <see cref="Commit"/>;
/// other keys that another window of the game committed meanwhile stay. Any thread.
/// </summary>
public sealed class TextStore
{
    [SharedByWorlds("Never changed.")]
    static readonly JsonSerializerOptions Format = new() { WriteIndented = true };

    /// <summary>Writing takes some milliseconds, and on a slow disk a good part of a second.</summary>
    static readonly TimeSpan LongestTurn = TimeSpan.FromSeconds(2);

    readonly string path;
    readonly bool forOwnerOnly;
    readonly ILogger log;
    readonly Background background;

    /// <summary>For who reads and changes texts; nobody holds it while the disk is busy.</summary>
    readonly Lock gate = new();
    readonly Lock writing = new();
    readonly HashSet<string> changed = [];
    Dictionary<string, string> texts;
    Task<bool> beside = Task.FromResult(true);

    internal TextStore(string path, bool forOwnerOnly, World world)
    {
        this.path = path;
        this.forOwnerOnly = forOwnerOnly;
        log = world.Log;
        background = world.Background;
        texts = Read();
    }

    /// <summary>The text under a key, or null. Setting null removes it.</summary>
    public string? this[string key]
    {
        get
        {
            lock (gate)
                return texts.GetValueOrDefault(key);
        }

        set
        {
            lock (gate)
            {
                if (texts.GetValueOrDefault(key) == value)
                    return;
                changed.Add(key);
                Put(texts, key, value);
            }
        }
    }

    /// <summary>Writes the changes to the disk. If that fails, the log says so, the changes hold for this run, and the next call tries again.</summary>
    /// <returns>Whether all changes are on the disk.</returns>
    public bool Commit()
    {
        lock (writing)
        {
            Dictionary<string, string?> changes;
            lock (gate)
            {
                changes = changed.ToDictionary(static key => key, texts.GetValueOrDefault);
                changed.Clear();
            }

            if (changes.Count == 0)
                return true;
            try
            {
                using FileStream turn = TakeTurn();
                Dictionary<string, string> latest = Read();
                foreach (var (key, text) in changes)
                    Put(latest, key, text);
                AtomicFile.Write(path, JsonSerializer.SerializeToUtf8Bytes(latest, Format), forOwnerOnly);
                lock (gate)
                {
                    foreach (string key in changed)
                        Put(latest, key, texts.GetValueOrDefault(key));
                    texts = latest;
                }

                return true;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                lock (gate)
                    changed.UnionWith(changes.Keys);
                log.LogError("Changes are not kept for the next run, since {File} can't be written: {Reason}", path, e.Message);
                return false;
            }
        }
    }

    /// <summary>The same beside the game: players would see it stand still until the disk is ready.</summary>
    public Task<bool> CommitBeside() => beside = background.Run(Commit);

    /// <summary>Who quits right after a change would lose it: the process ends, whatever is still being written.</summary>
    internal void FinishCommits() => beside.Wait();

    /// <summary>
    /// Two windows that wrote in the same moment would lose each other's changes, or one would put the other's half-written file in place.
    /// </summary>
    /// <returns>Ends the turn when it is disposed of. The file stays: whoever deleted it could take it from under the next one.</returns>
    /// <exception cref="IOException">Another window holds on to it, or the disk takes nothing.</exception>
    FileStream TakeTurn()
    {
        long start = TimeProvider.System.GetTimestamp();
        while (true)
        {
            try
            {
                return new FileStream($"{path}.lock", FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException e) when (IsTaken(e) && TimeProvider.System.GetElapsedTime(start) < LongestTurn)
            {
                Thread.Sleep(5);
            }
        }
    }

    /// <summary>What Windows, Linux and Macs say of a file that somebody else holds. A disk that takes nothing doesn't change while the game stands still.</summary>
    static bool IsTaken(IOException failure) => failure.HResult is unchecked((int)0x80070020) or 11 or 35;

    static void Put(Dictionary<string, string> texts, string key, string? text)
    {
        if (text == null)
            texts.Remove(key);
        else
            texts[key] = text;
    }

    Dictionary<string, string> Read()
    {
        if (!File.Exists(path))
            return [];
        try
        {
            Dictionary<string, string?>? read = JsonSerializer.Deserialize<Dictionary<string, string?>>(File.ReadAllBytes(path));
            if (read != null && !read.ContainsValue(null))
                return read!;
        }
        catch (JsonException)
        {
            // Kept aside below, like a file that is JSON but no table of texts.
        }

        string aside = FreeName();
        File.Move(path, aside);
        log.LogWarning("{File} is damaged. It is kept as {Aside}, and the game goes on with its defaults", path, aside);
        return [];
    }

    string FreeName()
    {
        int number = 1;
        while (File.Exists($"{path}.damaged{number}"))
            number++;
        return $"{path}.damaged{number}";
    }
}
