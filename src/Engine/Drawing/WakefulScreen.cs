using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;
using System.Runtime.InteropServices;

namespace Quorvane.Engine;

/// <summary>
/// Keeps the screen on and the machine awake. Nothing of it has to be taken back, however the game ends: most systems are told now and then that
/// somebody is there, and what keeps a Mac awake looks itself whether the game still runs.
/// </summary>
sealed partial class WakefulScreen : IDisposable
{
    const uint SystemIsNeeded = 1, ScreenIsNeeded = 2;

    /// <summary>No system goes to sleep sooner than after a minute.</summary>
    static readonly TimeSpan BetweenWords = TimeSpan.FromSeconds(30);

    long lastWord;
    nint screen;
    Process? onMac;

    /// <summary>To be called in each frame of a match.</summary>
    public void StayOn()
    {
        if (lastWord != 0 && Stopwatch.GetElapsedTime(lastWord) < BetweenWords)
            return;
        lastWord = Stopwatch.GetTimestamp();
        if (OperatingSystem.IsWindows())
            _ = SetThreadExecutionState(SystemIsNeeded | ScreenIsNeeded);
        else if (OperatingSystem.IsMacOS())
            TellMac();
        else if (OperatingSystem.IsLinux())
            TellScreen();
    }

    /// <summary>To be called in each frame outside of matches: a Mac would stay awake all night in the menu.</summary>
    public void MayGoDark()
    {
        if (onMac == null)
            return;
        onMac.Kill();
        onMac.Dispose();
        onMac = null;
        lastWord = 0;
    }

    public void Dispose()
    {
        MayGoDark();
        if (screen != 0)
            _ = X11.CloseScreen(screen);
    }

    /// <summary>Once for a match: starting a program takes a frame some of its time.</summary>
    void TellMac()
    {
        if (onMac != null)
            return;
        try
        {
            onMac = Process.Start("caffeinate", ["-d", "-i", "-w", Environment.ProcessId.ToString(CultureInfo.InvariantCulture)]);
        }
        catch (Win32Exception)
        {
            // Every Mac has it. Without it the screen goes dark as it always does.
        }
    }

    /// <summary>A Wayland desktop only listens to keys and mouse.</summary>
    void TellScreen()
    {
        if (screen == 0)
            screen = X11.OpenScreen(null);
        if (screen == 0)
            return;   // the window is there: the next time will do
        _ = X11.ResetIdleTime(screen);
        _ = X11.Flush(screen);
    }

    [LibraryImport("kernel32.dll")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.System32)]
    private static partial uint SetThreadExecutionState(uint needs);
}
