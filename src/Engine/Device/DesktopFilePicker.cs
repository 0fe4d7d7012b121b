using System.ComponentModel;
using System.Diagnostics;
using System.Text;

namespace Quorvane.Engine;

/// <summary>Shows the desktop's own dialog through the small programs that each system has for scripts.</summary>
public sealed class DesktopFilePicker : IFilePicker
{
    public bool IsAvailable { get; } = !OperatingSystem.IsLinux() || LinuxPrograms.Any(static program =>
        (Environment.GetEnvironmentVariable("PATH") ?? "").Split(Path.PathSeparator).Any(folder => File.Exists(Path.Combine(folder, program))));

    static string[] LinuxPrograms => ["zenity", "kdialog"];

    public async Task<string?> PickAsync(string title, IReadOnlyList<string> endings)
    {
        foreach (ProcessStartInfo dialog in Dialogs(title, endings))
        {
            dialog.RedirectStandardOutput = true;
            dialog.RedirectStandardError = true;
            try
            {
                using Process process = Process.Start(dialog)!;
                Task<string> complaints = process.StandardError.ReadToEndAsync();
                string answer = await process.StandardOutput.ReadToEndAsync();
                await process.WaitForExitAsync();
                await complaints;
                string path = answer.Trim();
                return process.ExitCode == 0 && path.Length > 0 ? path : null;
            }
            catch (Win32Exception)
            {
                // This program isn't installed; the next one may be.
            }
        }

        throw new NotSupportedException("No program for file dialogs was found. Install zenity or kdialog.");
    }

    static IEnumerable<ProcessStartInfo> Dialogs(string title, IReadOnlyList<string> endings)
    {
        string patterns = string.Join(" ", endings.Select(e => $"*{e}"));
        if (OperatingSystem.IsWindows())
        {
            // The texts travel as environment variables, so that nothing in them can become part of the script.
            var windows = new ProcessStartInfo("powershell", [
                "-NoProfile", "-STA", "-Command",
                "[Console]::OutputEncoding = New-Object Text.UTF8Encoding $false; Add-Type -AssemblyName System.Windows.Forms; $d = New-Object System.Windows.Forms.OpenFileDialog; "
                + "$d.Title = $env:PICK_TITLE; $d.Filter = $env:PICK_FILTER; if ($d.ShowDialog() -eq 'OK') { $d.FileName }"])
            {
                CreateNoWindow = true,
                StandardOutputEncoding = Encoding.UTF8,   // or a path with other letters than the system's comes out wrong
            };
            windows.Environment["PICK_TITLE"] = title;
            windows.Environment["PICK_FILTER"] = $"{patterns}|{patterns.Replace(' ', ';')}";
            yield return windows;
        }
        else if (OperatingSystem.IsMacOS())
        {
            yield return new ProcessStartInfo("osascript", [
                "-e", "on run argv", "-e", "POSIX path of (choose file with prompt (item 1 of argv))", "-e", "end run", title]);
        }
        else
        {
            patterns += $" {patterns.ToUpperInvariant()}";   // cameras write capitals, and only here they matter
            yield return new ProcessStartInfo("zenity", ["--file-selection", $"--title={title}", $"--file-filter={patterns}"]);
            yield return new ProcessStartInfo("kdialog", ["--title", title, "--getopenfilename", ".", patterns]);
        }
    }
}
