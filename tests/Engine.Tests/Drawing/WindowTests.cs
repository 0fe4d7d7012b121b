using System.Diagnostics;
using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

public class WindowTests
{
    /// <summary>The window library would end the program without a word.</summary>
    [Theory]
    [InlineData("", "", "There is no screen")]
    [InlineData("", "wayland-0", "Install Xwayland")]
    [InlineData(":7654", "", "does not answer")]
    [InlineData(":7654", "wayland-0", "does not answer")]
    public async Task Who_has_no_screen_is_told_what_to_do(string screen, string waylandScreen, string answer)
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Elsewhere there is always a screen.");
        string program = Path.Combine(Path.GetDirectoryName(AssetFolder.Path)!, "src/App/bin/Release/net10.0/Zandrove.dll");
        var start = new ProcessStartInfo("dotnet", [program, "shot", "Gallery", "--out", "none.png"]) { RedirectStandardError = true };
        start.Environment["DISPLAY"] = screen;
        start.Environment["WAYLAND_DISPLAY"] = waylandScreen;

        using Process game = Process.Start(start)!;
        string said = await game.StandardError.ReadToEndAsync(TestContext.Current.CancellationToken);
        await game.WaitForExitAsync(TestContext.Current.CancellationToken);
        Assert.Contains(answer, said, StringComparison.Ordinal);
        Assert.Equal(1, game.ExitCode);
    }
}
