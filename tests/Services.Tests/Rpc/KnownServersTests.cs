/*
 * Checks what KnownServers accepts when its file can't be written: the first certificate shown for
 * a host and port is let in and remembered, and a different one is refused until the action from
 * FindTrust has been invoked.
 */
using System.Net.Security;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Quorvane.RpcSupport;
using Quorvane.Services.Tests.Support;
using Xunit;

namespace Quorvane.Services.Tests.Rpc;

public sealed class KnownServersTests
{
    /// <summary>The game said that nobody answers there.</summary>
    [Fact]
    public void Who_has_no_room_on_the_disk_can_join_a_new_server_and_still_notices_another_one()
    {
        // A plain file stands where the path needs a folder, so "known-servers" can't be created
        // beneath it and the instance has to remember in memory.
        string obstacle = Path.GetTempFileName();
        var known = new KnownServers(Path.Join(obstacle, "known-servers"), new RecordingLog());
        RemoteCertificateValidationCallback check = known.CheckOf("friend", 2222);
        using X509Certificate2 first = Make(), second = Make();
        Assert.True(IsLetIn(first));
        Assert.True(IsLetIn(first));
        Assert.False(IsLetIn(second));

        known.FindTrust("friend", 2222)!();
        Assert.True(IsLetIn(second));
        File.Delete(obstacle);

        bool IsLetIn(X509Certificate2 shown) => check(this, shown, null, SslPolicyErrors.RemoteCertificateChainErrors);
    }

    static X509Certificate2 Make()
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        return new CertificateRequest("CN=server", key, HashAlgorithmName.SHA256).CreateSelfSigned(DateTimeOffset.UtcNow, DateTimeOffset.UtcNow.AddDays(1));
    }
}
