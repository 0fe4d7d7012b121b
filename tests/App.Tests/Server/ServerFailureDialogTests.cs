/*
 * Takes the dialog for a failed server start from a real failure to the player's answer. Each test
 * makes a StartingServer fail, by a taken port or a damaged database, and awaits the exception
 * before the dialog opens. The helpers then build a world with a canvas, press buttons found by
 * caption and step the world by hand. The task from ServerFailureDialog.Ask brings the answer back
 * to the test.
 */
using System.Net;
using System.Net.Sockets;
using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.Engine;
using Quorvane.Zandrove.App.Server;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.Server;

public sealed class ServerFailureDialogTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("server-failure").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public async Task A_taken_port_is_named_in_the_window_and_the_game_goes_on_once_it_is_free()
    {
        // Port 0 lets the system pick a free port. The listener keeps it, so the server that is
        // given the same number cannot start.
        using var other = new TcpListener(IPAddress.Loopback, 0);
        other.Start();
        int port = ((IPEndPoint)other.LocalEndpoint).Port;
        using var server = new StartingServer(new LocalServerOptions { DataFolder = folder, RelayPort = 0, ServicesPort = port }, claim: null, NullLogger.Instance);
        await Assert.ThrowsAsync<ServerStartException>(() => server.Start);
        Assert.True(await PressRetry(server, $"{port}"));

        // The port must be free before Retry. Start is read anew afterwards, since the task
        // awaited above has already failed and can't succeed any more.
        other.Stop();
        server.Retry();
        await server.Start;
    }

    [Fact]
    public async Task Who_cannot_set_a_damaged_file_aside_reads_why_and_can_try_again()
    {
        string file = Path.Join(folder, "services.db");
        File.WriteAllBytes(file, [.. Enumerable.Repeat((byte)7, 8192)]);
        // A folder has the name that the damaged file would get, so setting it aside fails until
        // SetAside deletes the folder.
        string obstacle = Directory.CreateDirectory($"{file}.damaged1").FullName;
        using var server = new StartingServer(new LocalServerOptions { DataFolder = folder, RelayPort = 0, ServicesPort = 0 }, claim: null, NullLogger.Instance);
        await Assert.ThrowsAsync<ServerStartException>(() => server.Start);

        Assert.True(await SetAside(server, obstacle));
        Assert.False(File.Exists(file));
    }

    static Task<bool> SetAside(StartingServer server, string obstacle)
    {
        using var world = new World();
        using World.Scope scope = world.Enter();
        new SceneObject("Screen").Add(new Canvas());
        Task<bool> answer = ServerFailureDialog.Ask(server);
        // Setting aside takes two presses of the same caption. The first pair runs into the
        // obstacle; once that is deleted, Retry leads back to the same two presses.
        Press(LocalizedTerms.Errors.SetAside);
        Press(LocalizedTerms.Errors.SetAside);
        Directory.Delete(obstacle);
        Press(LocalizedTerms.Common.Retry);
        Press(LocalizedTerms.Errors.SetAside);
        Press(LocalizedTerms.Errors.SetAside);
        Assert.True(answer.IsCompleted);
        return answer;

        void Press(string caption)
        {
            // This step lets the previous press show its result before the button is looked for;
            // the ten below give the click a second of world time.
            world.Step(0.1f);
            ButtonOf(world, caption).OnPointerClick(null!);
            for (int frame = 0; frame < 10; frame++)
                world.Step(0.1f);
        }
    }

    /// <summary>
    /// Single throws if no button or several have the caption, so a press can't go to a wrong one
    /// unnoticed.
    /// </summary>
    static Button ButtonOf(World world, string caption) => world.FindComponents<Button>().Single(button => button.Owner.GetBelow<Text>()?.Value == caption);

    /// <returns>What the player's answer means.</returns>
    static Task<bool> PressRetry(StartingServer server, string reason)
    {
        using var world = new World();
        using World.Scope scope = world.Enter();
        new SceneObject("Screen").Add(new Canvas());
        Task<bool> answer = ServerFailureDialog.Ask(server);
        world.Step(0.1f);
        Assert.Contains(world.FindComponent<Dialog>()!.Owner.GetAllBelow<Text>(), text => text.Value.Contains(reason, StringComparison.Ordinal));
        ButtonOf(world, LocalizedTerms.Common.Retry).OnPointerClick(null!);
        for (int frame = 0; frame < 20 && !answer.IsCompleted; frame++)
            world.Step(0.1f);
        Assert.True(answer.IsCompleted);
        return answer;
    }
}
