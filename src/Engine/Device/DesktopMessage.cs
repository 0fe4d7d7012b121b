using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Quorvane.Engine;

/// <summary>For what the player must know when the game has no window to say it in, or none any more.</summary>
public static partial class DesktopMessage
{
    const uint ErrorInFront = 0x10010;

    /// <summary>Writes to the console. Windows and Macs show none beside the game: there the system tells it, and waits until it was read.</summary>
    public static void Show(string text)
    {
        Console.Error.WriteLine(text);
        if (OperatingSystem.IsWindows() && GetConsoleWindow() == 0)
            _ = MessageBox(0, text, "Zandrove", ErrorInFront);
        else if (OperatingSystem.IsMacOS() && Console.IsErrorRedirected)
            ShowOnMac(text);
    }

    static void ShowOnMac(string text)
    {
        try
        {
            using Process? alert = Process.Start("osascript", [
                "-e", "on run argv", "-e", "display alert \"Zandrove\" message (item 1 of argv) as critical giving up after 120", "-e", "end run", text]);
            alert?.WaitForExit();
        }
        catch (Win32Exception)
        {
            // The console has it.
        }
    }

    [LibraryImport("kernel32.dll")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.System32)]
    private static partial nint GetConsoleWindow();

    [LibraryImport("user32.dll", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    [DefaultDllImportSearchPaths(DllImportSearchPath.System32)]
    private static partial int MessageBox(nint owner, string text, string title, uint kind);
}
