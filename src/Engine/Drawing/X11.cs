using System.Runtime.InteropServices;

namespace Quorvane.Engine;

/// <summary>What the game asks of Linux's screens itself; the rest is the window library's.</summary>
static partial class X11
{
    const string Library = "libX11.so.6";

    /// <returns>0 when the screen doesn't answer.</returns>
    [LibraryImport(Library, EntryPoint = "XOpenDisplay", StringMarshalling = StringMarshalling.Utf8)]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    public static partial nint OpenScreen(string? name);

    [LibraryImport(Library, EntryPoint = "XCloseDisplay")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    public static partial int CloseScreen(nint screen);

    /// <returns>0 for no.</returns>
    [LibraryImport(Library, EntryPoint = "XQueryExtension", StringMarshalling = StringMarshalling.Utf8)]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    public static partial int HasExtension(nint screen, string name, out int opcode, out int firstEvent, out int firstError);

    /// <summary>As if somebody had touched a key. It leaves with <see cref="Flush"/>.</summary>
    [LibraryImport(Library, EntryPoint = "XResetScreenSaver")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    public static partial int ResetIdleTime(nint screen);

    [LibraryImport(Library, EntryPoint = "XFlush")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    public static partial int Flush(nint screen);
}
