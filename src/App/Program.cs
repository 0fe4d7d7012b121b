using System.Runtime.InteropServices;
using Quorvane.Zandrove.App;

if (OperatingSystem.IsWindows())
    WindowsConsole.Attach();
return await CommandLine.RunAsync(args);

/// <summary>The console from which the game was started, if it was: Windows gives none to programs with a window.</summary>
static partial class WindowsConsole
{
    const uint OfParent = uint.MaxValue;

    public static void Attach() => _ = AttachConsole(OfParent);

    [LibraryImport("kernel32.dll")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.System32)]
    private static partial int AttachConsole(uint process);
}
