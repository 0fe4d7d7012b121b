using System.Buffers.Text;
using System.Globalization;
using Microsoft.Win32.SafeHandles;

namespace Quorvane.Zandrove.App.Bench;

/// <summary>
/// What the threads that make a picture computed in a frame, and how long they stood ready without a processor: the thread that it is asked
/// on, the graphics driver's own, and those that fill pixels where there is no graphics card. Only Linux tells; elsewhere all is 0.
/// </summary>
sealed class ThreadTimes
{
    const string Threads = "/proc/self/task";

    readonly List<Counted> threads = [];
    readonly byte[] text = new byte[100];
    int pixelThreads;
    bool isComplete;

    /// <summary>Milliseconds in which one of them stood ready, at least: the one that waited longest.</summary>
    public double Waited
    {
        get
        {
            long most = 0;
            foreach (Counted thread in threads)
                most = Math.Max(most, thread.Waited);
            return most / 1e6;
        }
    }

    /// <summary>
    /// Milliseconds that the frame would have taken if each thread had waited for the one before: the same on a machine on which others keep all
    /// processors busy.
    /// </summary>
    public double Work => Sum(Kind.Game) + Sum(Kind.Driver) + (Sum(Kind.Pixels) / Math.Max(1, pixelThreads));

    public void Begin()
    {
        if (!isComplete)
            Find();
        foreach (Counted thread in threads)
            (thread.Computed, thread.Waited) = Read(thread.File);
    }

    public void End()
    {
        foreach (Counted thread in threads)
        {
            var (computed, waited) = Read(thread.File);
            (thread.Computed, thread.Waited) = (computed - thread.Computed, waited - thread.Waited);
        }
    }

    public override string ToString() => string.Create(
        CultureInfo.InvariantCulture,
        $"computed {Sum(Kind.Game):0}, driver {Sum(Kind.Driver):0}, pixels {Sum(Kind.Pixels):0}, waited for a processor {Waited:0}");

    /// <summary>Asked in every frame that is measured, so it leaves no garbage.</summary>
    double Sum(Kind kind)
    {
        long sum = 0;
        foreach (Counted thread in threads)
            sum += thread.Kind == kind ? thread.Computed : 0;
        return sum / 1e6;
    }

    /// <summary>The driver starts its threads with the first picture.</summary>
    void Find()
    {
        foreach (Counted thread in threads)
            thread.File.Dispose();
        threads.Clear();
        if (!Directory.Exists(Threads))
        {
            isComplete = true;
            return;
        }

        Add("/proc/thread-self", Kind.Game);
        foreach (string folder in Directory.GetDirectories(Threads))
        {
            try
            {
                string name = File.ReadAllText($"{folder}/comm");
                if (name.Contains(":gl", StringComparison.Ordinal))
                    Add(folder, Kind.Driver);
                else if (name.StartsWith("llvmpipe", StringComparison.Ordinal))
                    Add(folder, Kind.Pixels);
            }
            catch (IOException)
            {
                // The thread has ended meanwhile.
            }
        }

        pixelThreads = threads.Count(static thread => thread.Kind == Kind.Pixels);
        isComplete = threads.Count > 1;
    }

    void Add(string folder, Kind kind) => threads.Add(new Counted(File.OpenHandle($"{folder}/schedstat"), kind));

    /// <summary>Nanoseconds since the thread began.</summary>
    (long Computed, long Waited) Read(SafeFileHandle file)
    {
        ReadOnlySpan<byte> read = text.AsSpan(0, RandomAccess.Read(file, text, 0));
        _ = Utf8Parser.TryParse(read, out long computed, out int length);
        _ = Utf8Parser.TryParse(read[(length + 1)..], out long waited, out _);
        return (computed, waited);
    }

    enum Kind
    {
        Game,
        Driver,
        Pixels,
    }

    sealed class Counted(SafeFileHandle file, Kind kind)
    {
        public SafeFileHandle File => file;

        public Kind Kind => kind;

        /// <summary>Nanoseconds: since the thread began, and after the frame's end those in the frame.</summary>
        public long Computed { get; set; }

        public long Waited { get; set; }
    }
}
