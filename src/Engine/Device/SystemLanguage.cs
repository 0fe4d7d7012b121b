using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Quorvane.Engine;

/// <summary>Which language the player's system speaks. The runtime doesn't know: it is built without cultures.</summary>
public static partial class SystemLanguage
{
    const int MostLetters = 85;

    /// <summary>Its code, such as "en". Empty when the system doesn't say.</summary>
    public static string Find() => CodeOf(FindLocale());

    /// <param name="locale">As systems write it: "ru_RU.UTF-8", "ru-RU", or several, the most wanted first: "ru:en".</param>
    internal static string CodeOf(string locale) => locale.Split('_', '-', '.', '@', ':')[0].Trim().ToLowerInvariant();

    static string FindLocale()
    {
        if (OperatingSystem.IsWindows())
            return AskWindows();
        foreach (string name in (string[])["LANGUAGE", "LC_ALL", "LC_MESSAGES", "LANG"])   // the first one that says something counts
        {
            if (Environment.GetEnvironmentVariable(name) is { Length: > 0 } locale)
                return locale;
        }

        return OperatingSystem.IsMacOS() ? AskMac() : "";
    }

    /// <summary>What is started from the Finder has no environment.</summary>
    static string AskMac()
    {
        try
        {
            using Process? defaults = Process.Start(new ProcessStartInfo("defaults", ["read", "-g", "AppleLocale"]) { RedirectStandardOutput = true });
            return defaults?.StandardOutput.ReadToEnd() ?? "";
        }
        catch (Win32Exception)
        {
            return "";
        }
    }

    static unsafe string AskWindows()
    {
        char* name = stackalloc char[MostLetters];
        int length = LCIDToLocaleName(GetUserDefaultUILanguage(), name, MostLetters, 0);
        return length > 1 ? new string(name, 0, length - 1) : "";
    }

    [LibraryImport("kernel32.dll")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.System32)]
    private static partial ushort GetUserDefaultUILanguage();

    [LibraryImport("kernel32.dll")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.System32)]
    private static unsafe partial int LCIDToLocaleName(uint language, char* name, int size, uint flags);
}
