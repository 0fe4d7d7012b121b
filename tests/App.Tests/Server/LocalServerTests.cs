/*
 * Checks that constructing a LocalServer over a data folder with an unreadable certificate.p12
 * fails with a ServerStartException that names the file, and that the file's content stays as it
 * was.
 */
using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.Zandrove.App.Server;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.Server;

public sealed class LocalServerTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("local-server").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void A_damaged_certificate_is_named_and_not_replaced()
    {
        string file = Path.Join(folder, "certificate.p12");
        File.WriteAllText(file, "half of it");
        ServerStartException failure = Assert.Throws<ServerStartException>(
            () => new LocalServer(new LocalServerOptions { DataFolder = folder, RelayPort = 0, ServicesPort = 0 }, NullLogger.Instance));
        // The full path has to be in the message, not just a general reason.
        Assert.Contains(file, failure.Message, StringComparison.Ordinal);
        Assert.Equal("half of it", File.ReadAllText(file));
    }
}
