/*
 * Checks that Networks.Of gives equal results for IPv6 addresses that share their first 64 bits,
 * and different ones for IPv4 addresses, even in mapped form, where those 64 bits are all zero.
 */
using System.Net;
using Quorvane.Backend.Doors;
using Xunit;

namespace Quorvane.Backend.Tests.Doors;

public sealed class NetworksTests
{
    /// <summary>Each of them would have passwords to try and accounts to make.</summary>
    [Theory]
    [InlineData("2001:db8:1:2::1", "2001:db8:1:2:ffff:ffff:ffff:ffff", true)]
    [InlineData("2001:db8:1:2::1", "2001:db8:1:3::1", false)]
    [InlineData("10.0.0.1", "10.0.0.2", false)]
    [InlineData("::ffff:10.0.0.1", "::ffff:10.0.0.2", false)]
    public void Addresses_that_one_stranger_can_have_count_together(string one, string other, bool together) =>
        Assert.Equal(together, Networks.Of(IPAddress.Parse(one)).Equals(Networks.Of(IPAddress.Parse(other))));
}
