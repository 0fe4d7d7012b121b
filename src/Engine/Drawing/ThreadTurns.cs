using System.Globalization;
using System.Runtime.InteropServices;

namespace Quorvane.Engine;

/// <summary>
/// How long Linux lets a thread compute before it looks whether others wait. Where the processor draws, some threads fill pixels without a break, for 3 ms
/// each, and all of them then wait for the game's own thread and for the one on which the driver works out corners. Whoever asks for short turns gets the
/// next one at once. While somebody stands still, 99 of 100 frames take 1.2 times as long as the median then, instead of 1.6 times.
/// </summary>
static unsafe partial class ThreadTurns
{
    const ulong Nanoseconds = 100_000;

    /// <summary>For this thread and the driver's own. Older systems take no notice.</summary>
    public static void Shorten()
    {
        if (!OperatingSystem.IsLinux())
            return;
        Shorten(0);
        foreach (string folder in Directory.GetDirectories("/proc/self/task"))
        {
            try
            {
                if (File.ReadAllText($"{folder}/comm").Contains(":gl", StringComparison.Ordinal))
                    Shorten(int.Parse(Path.GetFileName(folder), CultureInfo.InvariantCulture));
            }
            catch (IOException)
            {
                // The thread has ended meanwhile.
            }
        }
    }

    /// <param name="thread">Its number, or 0 for this one.</param>
    static void Shorten(int thread)
    {
        // The C library has had a name for this call only since 2025.
        long call = RuntimeInformation.ProcessArchitecture == Architecture.X64 ? 314 : 274;
        var wanted = new Attributes { Size = sizeof(Attributes), Flags = Attributes.ForgetInNewThreads, Niceness = GetNiceness(0, thread), Turn = Nanoseconds };
        _ = Call(call, thread, &wanted, 0);
    }

    [LibraryImport("libc", EntryPoint = "getpriority")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    private static partial int GetNiceness(int kind, int thread);

    [LibraryImport("libc", EntryPoint = "syscall")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    private static partial long Call(long number, long thread, Attributes* attributes, long flags);

    /// <summary>Linux's <c>sched_attr</c>.</summary>
    [StructLayout(LayoutKind.Sequential)]
    struct Attributes
    {
        /// <summary>Threads that this one starts get turns of the usual length: those that read pictures would hold up the pixels.</summary>
        public const ulong ForgetInNewThreads = 1;

        public int Size;
        public int Policy;
        public ulong Flags;
        public int Niceness;
        public int Priority;
        public ulong Turn;
        public ulong Deadline;
        public ulong Period;
    }
}
