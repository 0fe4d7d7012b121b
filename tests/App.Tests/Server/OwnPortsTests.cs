using System.Net;
using System.Net.Sockets;
using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.Zandrove.App.Server;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.Server;

public sealed class OwnPortsTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("own-ports").FullName;

    [Fact]
    public void Two_users_of_one_machine_have_a_server_each_and_a_users_windows_share_theirs()
    {
        LocalServerOptions usual = FindFreePorts("anna");
        using var ofAnna = new LocalServer(Choose(usual), NullLogger.Instance);
        LocalServerOptions boris = Choose(usual with { DataFolder = Path.Combine(folder, "boris") });
        using (new LocalServer(boris, NullLogger.Instance))   // it would fail with a port that is taken
        {
            Assert.Equal(boris, Choose(boris with { RelayPort = usual.RelayPort, ServicesPort = usual.ServicesPort }));
            LetTimePass(boris);
            Assert.Equal(boris, Choose(boris with { RelayPort = usual.RelayPort, ServicesPort = usual.ServicesPort }));
        }

        ofAnna.Dispose();
        LetTimePass(boris);
        Assert.Equal(usual.RelayPort, Choose(boris with { RelayPort = usual.RelayPort, ServicesPort = usual.ServicesPort }).RelayPort);
    }

    /// <summary>A server takes some seconds to start, and the second one would meet the first one's.</summary>
    [Fact]
    public void Two_users_who_start_in_the_same_seconds_choose_different_ports()
    {
        LocalServerOptions usual = FindFreePorts("anna");
        LocalServerOptions anna = OwnPorts.Choose(usual, out IDisposable? ofAnna);
        LocalServerOptions boris = OwnPorts.Choose(usual with { DataFolder = Path.Combine(folder, "boris") }, out IDisposable? ofBoris);
        using (ofAnna)
        using (ofBoris)
            Assert.True(anna.RelayPort != boris.RelayPort && anna.ServicesPort != boris.ServicesPort, $"Both take {anna.RelayPort} and {anna.ServicesPort}.");
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>For a server that stands at once.</summary>
    static LocalServerOptions Choose(LocalServerOptions usual)
    {
        LocalServerOptions chosen = OwnPorts.Choose(usual, out IDisposable? claim);
        claim?.Dispose();
        return chosen;
    }

    /// <summary>Below those that systems give to outgoing lines: such a line in the next port would look free, and isn't.</summary>
    LocalServerOptions FindFreePorts(string user)
    {
        const int first = 15000, last = 30000;
        while (true)
        {
            int port = Random.Shared.Next(first, last);
            try
            {
                using var relay = new UdpClient(new IPEndPoint(IPAddress.Loopback, port));
                using var services = new TcpListener(IPAddress.Loopback, port);
                services.Start();
                return new LocalServerOptions { DataFolder = Path.Combine(folder, user), RelayPort = port, ServicesPort = port, LoopbackOnly = true };
            }
            catch (SocketException)
            {
                // Somebody has it.
            }
        }
    }

    /// <summary>More than a window needs to start its server.</summary>
    static void LetTimePass(LocalServerOptions options) => File.SetLastWriteTimeUtc(Path.Combine(options.DataFolder, "ports.txt"), DateTime.UtcNow.AddMinutes(-1));
}
