using System.Net;
using System.Net.Sockets;

namespace Quorvane.Backend.Doors;

/// <summary>Where strangers come from, as far as limits for them are concerned.</summary>
public static class Networks
{
    const int BytesOfNetwork = 8;

    /// <summary>Whoever has one IPv6 address has all that begin with the same half, and could try passwords from a new one each time.</summary>
    public static IPAddress Of(IPAddress address)
    {
        ArgumentNullException.ThrowIfNull(address);
        if (address.AddressFamily != AddressFamily.InterNetworkV6 || address.IsIPv4MappedToIPv6)
            return address;
        byte[] bytes = address.GetAddressBytes();
        bytes.AsSpan(BytesOfNetwork).Clear();
        return new IPAddress(bytes);
    }
}
