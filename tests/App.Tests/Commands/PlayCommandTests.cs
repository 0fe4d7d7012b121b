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
}
