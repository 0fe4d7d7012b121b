/*
 * Starts the built game as a process of its own and checks what it does when its screen is missing
 * or turns it away. Start sets the two variables that name a screen, waits for the end and returns
 * the error output with the exit code. One test names screens that nobody serves; the other
 * listens where an X server would and closes each connection at once. The Release build must be
 * there before these tests run.
 */
using System.Diagnostics;
using System.Net.Sockets;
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
        var (said, code) = await Start(screen, waylandScreen);
        Assert.Contains(answer, said, StringComparison.Ordinal);
        Assert.Equal(1, code);
    }

    /// <summary>Some begin anew when the last program leaves them, and send away whoever comes in that moment.</summary>
    [Fact]
    public async Task A_screen_that_sends_the_game_away_is_asked_again()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Elsewhere there is always a screen.");
        // The process number keeps test runs at the same time from using the same socket.
        int number = 10_000 + Environment.ProcessId, visits = 0;
        string place = $"/tmp/.X11-unix/X{number}";
        Directory.CreateDirectory(Path.GetDirectoryName(place)!);
        using var door = new Socket(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
        door.Bind(new UnixDomainSocketEndPoint(place));
        door.Listen();
        // Stops the doorkeeper once the game has ended, and also when the test itself is
        // cancelled.
        using var left = CancellationTokenSource.CreateLinkedTokenSource(TestContext.Current.CancellationToken);
        Task doorkeeper = SendAway();
        try
        {
            await Start($":{number}", "");
        }
        finally
        {
            File.Delete(place);   // other programs would look for a screen there
        }

        await left.CancelAsync();
        // The loop has no other end, so the cancellation has to come out of it as an exception.
        // After that, visits no longer changes.
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => doorkeeper);
        // The first visit and at least two more.
        Assert.InRange(visits, 3, int.MaxValue);

        async Task SendAway()
        {
            for (; ; visits++)
                (await door.AcceptAsync(left.Token)).Dispose();
        }
    }

    /// <returns>What the game has said, and the number with which it ended.</returns>
    static async Task<(string Said, int Code)> Start(string screen, string waylandScreen)
    {
        string program = Path.Combine(Path.GetDirectoryName(AssetFolder.Path)!, "src/App/bin/Release/net10.0/Zandrove.dll");
        var start = new ProcessStartInfo("dotnet", [program, "shot", "Gallery", "--out", "none.png"]) { RedirectStandardError = true };
        // Set even when empty: otherwise the game would inherit the screen of whoever runs the
        // tests.
        start.Environment["DISPLAY"] = screen;
        start.Environment["WAYLAND_DISPLAY"] = waylandScreen;
        using Process game = Process.Start(start)!;
        // Read to the end before waiting for the exit: a full pipe would hold the game up, and
        // neither would go on.
        string said = await game.StandardError.ReadToEndAsync(TestContext.Current.CancellationToken);
        await game.WaitForExitAsync(TestContext.Current.CancellationToken);
        return (said, game.ExitCode);
    }
}
