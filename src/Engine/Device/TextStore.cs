using System.Text.Json;
using Microsoft.Extensions.Logging;

namespace Quorvane.Engine;

/// <summary>
/// Texts by key in a file. Changes are there at once for who reads them here, and on the disk after <see cref="Commit"/>;
/// other keys that another window of the game committed meanwhile stay. Any thread.
/// In a sealed store, texts that this user can't open count as missing, but they stay in the file until something takes their place.
/// </summary>
public sealed class TextStore
{
    [SharedByWorlds("Never changed.")]
    static readonly JsonSerializerOptions Format = new() { WriteIndented = true };

    /// <summary>Writing takes some milliseconds, and on a slow disk a good part of a second.</summary>
    static readonly TimeSpan LongestTurn = TimeSpan.FromSeconds(2);

    readonly string path;
    readonly Seal? seal;
    readonly ILogger log;
    readonly Background background;

    /// <summary>For who reads and changes texts; nobody holds it while the disk is busy.</summary>
    readonly Lock gate = new();
    readonly Lock writing = new();
    readonly HashSet<string> changed = [];
    Dictionary<string, string> texts;
    HashSet<string> lost;
    Task<bool> beside = Task.FromResult(true);

    internal TextStore(string path, Seal? seal, World world)
    {
        this.path = path;
        this.seal = seal;
        log = world.Log;
        background = world.Background;
        Dictionary<string, string> stored = Read();
        (texts, lost) = Open(stored);
        if (lost.Count > 0)
            log.LogError("{Count} texts of {File} can't be opened without {Key}. They stay there until something takes their place", lost.Count, path, seal!.Key);
        if (seal != null && !stored.Values.All(Seal.IsSealed))
            CommitBeside(writesAll: true);   // of an earlier version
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
                if (texts.GetValueOrDefault(key) == value && !lost.Contains(key))
                    return;
                changed.Add(key);
                Put(texts, key, value);
            }
        }
    }

    /// <summary>There is a text under this key, and this user can't open it.</summary>
    public bool IsLost(string key)
    {
        lock (gate)
            return lost.Contains(key) && !texts.ContainsKey(key);
    }

    /// <summary>Writes the changes to the disk. If that fails, the log says so, the changes hold for this run, and the next call tries again.</summary>
    /// <returns>Whether all changes are on the disk.</returns>
    public bool Commit() => Commit(writesAll: false);

    /// <summary>The same beside the game: players would see it stand still until the disk is ready.</summary>
    public Task<bool> CommitBeside() => CommitBeside(writesAll: false);

    /// <summary>Who quits right after a change would lose it: the process ends, whatever is still being written.</summary>
    internal void FinishCommits() => beside.Wait();

    Task<bool> CommitBeside(bool writesAll) => beside = background.Run(() => Commit(writesAll));

    bool Commit(bool writesAll)
    {
        lock (writing)
        {
            Dictionary<string, string?> changes;
            lock (gate)
            {
                changes = changed.ToDictionary(static key => key, texts.GetValueOrDefault);
                changed.Clear();
            }

            if (changes.Count == 0 && !writesAll)
                return true;
            try
            {
                using FileStream turn = TakeTurn();
                Dictionary<string, string> stored = Read();
                KeepLostOnes(stored, changes.Keys);
                foreach (var (key, text) in changes)
                    Put(stored, key, text == null ? null : seal?.Close(key, text) ?? text);
                AtomicFile.Write(path, JsonSerializer.SerializeToUtf8Bytes(Close(stored), Format), forOwnerOnly: seal != null);
                (Dictionary<string, string> latest, HashSet<string> stillLost) = Open(stored);
                lock (gate)
                {
                    foreach (string key in changed)
                        Put(latest, key, texts.GetValueOrDefault(key));
                    (texts, lost) = (latest, stillLost);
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

    /// <returns>The texts that can be opened, and the keys of the others.</returns>
    (Dictionary<string, string> Texts, HashSet<string> Lost) Open(Dictionary<string, string> stored)
    {
        if (seal == null)
            return (stored, []);
        var open = new Dictionary<string, string>();
        foreach (var (key, text) in stored)
        {
            if (seal.Open(key, text) is { } content)
                open[key] = content;
        }

        return (open, [.. stored.Keys.Except(open.Keys)]);
    }

    /// <summary>Texts of earlier versions lie there as they are.</summary>
    Dictionary<string, string> Close(Dictionary<string, string> stored) =>
        seal == null ? stored : stored.ToDictionary(static entry => entry.Key, entry => Seal.IsSealed(entry.Value) ? entry.Value : seal.Close(entry.Key, entry.Value));

    /// <summary>Their key may come back, with a folder that is away now.</summary>
    void KeepLostOnes(Dictionary<string, string> stored, IEnumerable<string> replaced)
    {
        if (seal == null || replaced.All(key => !stored.TryGetValue(key, out string? text) || seal.Open(key, text) != null))
            return;
        string aside = FreeName();
        File.Copy(path, aside);
        log.LogWarning("Texts of {File} that can't be opened are being replaced. They are kept in {Aside}", path, aside);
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
