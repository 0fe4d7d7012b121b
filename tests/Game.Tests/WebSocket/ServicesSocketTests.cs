/*
 * Runs the online services and their clients in one process, and lets them talk through an address
 * of this machine that is not loopback. The one test goes through its clients in order: one that
 * checks the server against a file of known servers, one that wants a flawless certificate, one
 * that speaks without encryption, and a crowd that takes too many lines. The server works on its
 * own threads, so its log is read under a lock and waited for.
 */
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Security;
using System.Net.Sockets;
using System.Text;
using Quorvane.Backend;
using Quorvane.Backend.Rpc;
using Quorvane.Backend.Web;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.RpcSupport;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.Tests.WebSocket;

public sealed class ServicesSocketTests
{
    [Fact]
    public async Task A_server_on_another_machine_is_reached_over_an_encrypted_line_only()
    {
        // Loopback would not count as another machine, so the first other IPv4 address is taken.
        IPAddress? address = NetworkInterface.GetAllNetworkInterfaces()
            .SelectMany(card => card.GetIPProperties().UnicastAddresses)
            .Select(own => own.Address)
            .FirstOrDefault(own => own.AddressFamily == AddressFamily.InterNetwork && !IPAddress.IsLoopback(own));
        Assert.SkipWhen(address is null, "This machine has no address but loopback.");

        string folder = Directory.CreateTempSubdirectory("socket").FullName;
        // Serves as the server's limit and as the size of the crowd below. The hundred pictures
        // asked for at once are five times as many, so they pass only if the client shares out its
        // lines.
        const int mostLines = 20;
        var log = new ListLogger();
        using (var services = new OnlineServices(new OnlineServicesOptions { DataFolder = folder, HasTestAccounts = true }, log))
        {
            var settings = new RpcDoorSettings
            {
                Port = 0, MaxConnectionsPerAddress = mostLines, Certificate = ServerCertificate.LoadOrCreate(Path.Join(folder, "server.pfx")),
                TimeToEncrypt = TimeSpan.FromMinutes(2),   // on a busy machine, a hundred keys take long
            };
            await using var port = new RpcDoor(settings, log);
            _ = new WebServices(services, new WebDoor(port, log));
            port.Start();
            string host = address!.ToString();
            // The file does not exist yet, so the server is met for the first time, and its
            // self-made certificate has to be accepted.
            var known = new KnownServers(Path.Join(folder, "known-servers"), log).CheckOf(host, port.Port);

            // Locals go in reverse order: the clients close before the door, and the door before
            // the services.
            using var socket = new ServicesSocket(host, port.Port, known);
            await socket.Connect(default);
            // Both ends read the same clock. The server's time may be a second ahead, or up to a
            // minute old on a slow machine.
            Assert.InRange(DateTimeOffset.UtcNow - socket.ServerTime!.Value, TimeSpan.FromSeconds(-1), TimeSpan.FromMinutes(1));
            var logIn = new FoxieMessage(FoxieTypes.LogIn) { ["token"] = "anna", ["password"] = new string('a', 64), ["version"] = Device.GameVersion };
            await socket.Send(Encoding.ASCII.GetString(logIn.ToJson()), default);
            // The answer is awaited before the player is looked up below, as the log-in is what
            // brings the player in.
            Assert.StartsWith(Fudge.FrameStart, await socket.Receive(default), StringComparison.Ordinal);
            string face = services.Players.Get("10000001").AvatarId;
            Assert.NotEmpty((await socket.LoadPicture(face, default))!);
            Assert.Null(await socket.LoadPicture("nobody", default));

            // Lists show many faces at once, and the server takes only so many lines from one house.
            Assert.All(await Task.WhenAll(Enumerable.Range(0, 100).Select(_ => socket.LoadPicture(face, default))), Assert.NotNull);

            // This check accepts no policy errors at all, and a certificate that no authority has
            // signed has some.
            using var stranger = new ServicesSocket(host, port.Port, (_, _, _, errors) => errors == SslPolicyErrors.None);
            await Assert.ThrowsAnyAsync<Exception>(() => stranger.Connect(default));
            Assert.False(stranger.IsOpen);

            // The same bytes in the clear get no answer.
            using var plain = new TcpClient();
            await plain.ConnectAsync(address, port.Port);
            await plain.GetStream().WriteAsync("GET /pictures/nobody HTTP/1.1\r\n\r\n"u8.ToArray());
            // Either an empty answer or a TLS alert will do, as long as no HTTP comes back.
            byte[] answer = new byte[100];
            int length = await plain.GetStream().ReadAsync(answer);
            Assert.DoesNotContain("HTTP", Encoding.Latin1.GetString(answer, 0, length), StringComparison.Ordinal);

            // Nor can one house take the lines of all others.
            TcpClient[] crowd = [.. Enumerable.Range(0, mostLines).Select(_ => new TcpClient(host, port.Port))];
            // The crowd alone fills the limit of 20, and socket is not disposed yet, so somebody
            // is turned away. The server logs this in its own time, hence the wait.
            Assert.True(Patience.Until(() => IsLogged("too many connections")));
            Array.ForEach(crowd, static one => one.Dispose());
        }

        Directory.Delete(folder, recursive: true);

        bool IsLogged(string text)
        {
            lock (log.Lines)
                return log.Lines.Exists(line => line.Contains(text, StringComparison.Ordinal));
        }
    }
}
