using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Quorvane.Engine;

/// <summary>
/// Stands by while the window opens. The window library goes on as if it had a window when it has none, and crashes a moment later.
/// </summary>
readonly unsafe ref struct WindowScreen : IDisposable
{
    const string Advice = "./run gives the game a virtual screen where DISPLAY is not set.";

    /// <summary>A screen that begins anew answers again within a few hundredths of a second, or somewhat later on a busy machine.</summary>
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(2);

    /// <summary>Stays open meanwhile: some screens begin anew when the last program leaves them, and answer nobody then.</summary>
    readonly nint screen;

    /// <summary>Throws where there is no screen, or none that can show the game. On Linux the library speaks X only, also on a Wayland desktop.</summary>
    public WindowScreen()
    {
        if (OperatingSystem.IsLinux())
            screen = OpenScreen();

        // Only the library's log tells that no window has opened.
        Raylib.SetTraceLogCallback(&Hear);
    }

    public void Dispose()
    {
        if (screen != 0)
            _ = X11.CloseScreen(screen);
    }

    static nint OpenScreen()
    {
        string? name = Environment.GetEnvironmentVariable("DISPLAY");
        if (string.IsNullOrEmpty(name) && !string.IsNullOrEmpty(Environment.GetEnvironmentVariable("WAYLAND_DISPLAY")))
            throw new WindowException("This desktop offers only Wayland, and the game's window needs X. Install Xwayland, which sets DISPLAY.");
        if (string.IsNullOrEmpty(name))
            throw new WindowException($"There is no screen to open a window on. {Advice}");

        nint screen = X11.OpenScreen(null);
        for (long first = Stopwatch.GetTimestamp(); screen == 0 && Stopwatch.GetElapsedTime(first) < Patience; screen = X11.OpenScreen(null))
            Thread.Sleep(20);
        if (screen == 0)
            throw new WindowException($"The screen \"{name}\" does not answer. Correct DISPLAY, or unset it. {Advice}");
        if (X11.HasExtension(screen, "GLX", out _, out _, out _) != 0)
            return screen;
        _ = X11.CloseScreen(screen);
        throw new WindowException($"The screen \"{name}\" has no OpenGL (GLX). Use another one. {Advice}");
    }

    /// <summary>No exception can pass through the library, so the program ends here, in order and with a sentence.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Hear(int level, sbyte* format, sbyte* values)
    {
        string line = Logging.GetLogMessage((nint)format, (nint)values);
        Console.Error.WriteLine($"{(TraceLogLevel)level}: {line}");
        if (!MeansFailure(line))
            return;
        DesktopMessage.Show("The window could not be opened: the game needs OpenGL 3.3. A newer driver for the graphics card may help.");
        Environment.Exit(1);
    }

    /// <summary>No screen, no OpenGL, too old a version of it, or no fitting format of pixels.</summary>
    static bool MeansFailure(string line) =>
        line.StartsWith("GLFW: Failed to initialize", StringComparison.Ordinal)
        || line.StartsWith("GLFW: Error: 65542", StringComparison.Ordinal)
        || line.StartsWith("GLFW: Error: 65543", StringComparison.Ordinal)
        || line.StartsWith("GLFW: Error: 65545", StringComparison.Ordinal);
}
