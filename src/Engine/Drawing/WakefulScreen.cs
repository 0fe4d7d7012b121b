using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;
using System.Runtime.InteropServices;

namespace Quorvane.Engine;

/// <summary>
/// Keeps the screen on and the machine awake. Nothing of it has to be taken back, however the game ends: most systems are told now and then that
/// somebody is there, and a Mac looks itself whether the game still runs.
/// </summary>
sealed partial class WakefulScreen : IDisposable
{
    const uint SystemIsNeeded = 1, ScreenIsNeeded = 2;

    /// <summary>No system goes to sleep sooner than after a minute.</summary>
    static readonly TimeSpan BetweenWords = TimeSpan.FromSeconds(30);

    long lastWord;
    nint screen;
    bool isMacTold;

    /// <summary>To be called in every frame.</summary>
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

    public void Dispose()
    {
        if (screen != 0)
            _ = X11.CloseScreen(screen);
    }

    /// <summary>Once: the program that is started here stays as long as the game, and starting one takes a frame some of its time.</summary>
    void TellMac()
    {
        if (isMacTold)
            return;
        isMacTold = true;
        try
        {
            Process.Start("caffeinate", ["-d", "-i", "-w", Environment.ProcessId.ToString(CultureInfo.InvariantCulture)]).Dispose();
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
