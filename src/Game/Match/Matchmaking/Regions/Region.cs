using Quorvane.Relay;

namespace Quorvane.Zandrove.Matchmaking;

/// <summary>A place to play in. All regions in use are the catalog's own objects.</summary>
public sealed class Region
{
    /// <summary>Kept in the settings, and the key of the region's name.</summary>
    [NotEmpty]
    public required string Code { get; init; }

    /// <summary>The relay that is pinged and tried first.</summary>
    [NotEmpty]
    public required string Address { get; init; }

    /// <summary>The relay to try when the first does not answer; the same one when there is no other.</summary>
    public string FallbackAddress
    {
        get => field ?? Address;
        init;
    }

    [Between(1, ushort.MaxValue)]
    public int Port { get; init; } = UdpSettings.DefaultPort;

    public override string ToString() => $"{Code} at {Address}:{Port}, else {FallbackAddress}";
}
