using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Quorvane.Engine;

/// <summary>For what the player must know when the game has no window to say it in, or none any more.</summary>
public static partial class DesktopMessage
{
    const uint ErrorInFront = 0x10010;

    /// <summary>
    /// Writes to the console. Who started the game with a click has none: the desktop shows the text. Windows and Macs wait until it was read.
    /// </summary>
    public static void Show(string text)
    {
        Console.Error.WriteLine(text);
        if (OperatingSystem.IsWindows() && GetConsoleWindow() == 0)
            _ = MessageBox(0, text, "Zandrove", ErrorInFront);
        else if (OperatingSystem.IsMacOS() && Console.IsErrorRedirected)
            ShowOnMac(text);
        else if (OperatingSystem.IsLinux() && Console.IsInputRedirected && Console.IsErrorRedirected)
            ShowOnLinux(text);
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

    /// <summary>Desktops have different programs for dialogs, or none. All of them open a text file.</summary>
    static void ShowOnLinux(string text)
    {
        if (string.IsNullOrEmpty(Environment.GetEnvironmentVariable("DISPLAY")) && string.IsNullOrEmpty(Environment.GetEnvironmentVariable("WAYLAND_DISPLAY")))
            return;   // no desktop that could show anything
        if (IsStarted("zenity", "--error", "--no-markup", "--title=Zandrove", $"--text={text}") || IsStarted("kdialog", "--title", "Zandrove", "--error", text))
            return;
        try
        {
            // In a folder of its own: nobody else may have put something there under that name.
            string file = Path.Combine(Directory.CreateTempSubdirectory("zandrove-").FullName, "Zandrove.txt");
            File.WriteAllText(file, text);
            _ = IsStarted("xdg-open", file) || IsStarted("xmessage", "-center", text);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            IsStarted("xmessage", "-center", text);   // a full disk may be what has to be told
        }
    }

    /// <returns>False where there is no such program.</returns>
    static bool IsStarted(string program, params string[] words)
    {
        try
        {
            Process.Start(program, words).Dispose();
            return true;
        }
        catch (Win32Exception)
        {
            return false;
        }
    }

    [LibraryImport("kernel32.dll")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.System32)]
    private static partial nint GetConsoleWindow();

    [LibraryImport("user32.dll", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    [DefaultDllImportSearchPaths(DllImportSearchPath.System32)]
    private static partial int MessageBox(nint owner, string text, string title, uint kind);
}
