using System.Diagnostics;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.Commands;

public sealed class PlayCommandTests
{
    /// <summary>Without a screen the program ends where its window would open, and says so: everything before that has worked.</summary>
    [Theory]
    [InlineData]
    [InlineData("--mode", "Deathmatch", "--autoplay")]
    [InlineData("--scene", "Practice")]
    public async Task The_program_comes_as_far_as_its_window(params string[] words)
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Other systems always have a screen.");
        string folder = Directory.CreateTempSubdirectory("play").FullName;
        var start = new ProcessStartInfo("dotnet", [typeof(AppScenes).Assembly.Location, .. words, "--data", folder, "--relay-port", "0", "--services-port", "0"])
        {
            RedirectStandardError = true,
        };
        start.Environment.Remove("DISPLAY");
        start.Environment.Remove("WAYLAND_DISPLAY");
        using Process program = Process.Start(start)!;
        string said = await program.StandardError.ReadToEndAsync(TestContext.Current.CancellationToken);
        await program.WaitForExitAsync(TestContext.Current.CancellationToken);
        Directory.Delete(folder, recursive: true);
        Assert.StartsWith("There is no screen", said, StringComparison.Ordinal);
    }

    [Fact]
    public async Task Who_starts_the_game_with_a_click_reads_on_the_desktop_why_it_fails()
    {
        if (!OperatingSystem.IsLinux())
            return;   // other systems have dialogs of their own
        string folder = Directory.CreateTempSubdirectory("click").FullName;
        string dialog = Path.Combine(folder, "zenity"), shown = Path.Combine(folder, "shown");
        File.WriteAllText(dialog, $"#!/bin/sh\necho \"$@\" > '{shown}.new'; mv '{shown}.new' '{shown}'\n");
        File.SetUnixFileMode(dialog, UnixFileMode.UserRead | UnixFileMode.UserExecute);
        var start = new ProcessStartInfo("dotnet", [typeof(AppScenes).Assembly.Location, "--data", Path.Combine(dialog, "no folder")])
        {
            RedirectStandardInput = true,
            RedirectStandardError = true,
        };
        start.Environment["DISPLAY"] = ":7654";
        start.Environment["PATH"] = $"{folder}:{Environment.GetEnvironmentVariable("PATH")}";
        using Process program = Process.Start(start)!;
        await program.WaitForExitAsync(TestContext.Current.CancellationToken);

        for (int tries = 0; !File.Exists(shown) && tries < 200; tries++)
            await Task.Delay(50, TestContext.Current.CancellationToken);
        Assert.Contains("can't keep its files", await File.ReadAllTextAsync(shown, TestContext.Current.CancellationToken), StringComparison.Ordinal);
        Directory.Delete(folder, recursive: true);
    }
}
