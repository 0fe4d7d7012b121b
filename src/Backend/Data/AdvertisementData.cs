using Quorvane.Data;

namespace Quorvane.Backend;

/// <summary>What games show when they open. Texts are given by language.</summary>
public sealed record AdvertisementData
{
    /// <summary>A file beside this one, 720 × 380 or of the same shape.</summary>
    [NotEmpty]
    public required string Picture { get; init; }

    [NotEmpty]
    public required IReadOnlyDictionary<string, string> Title { get; init; }

    public IReadOnlyDictionary<string, string> Description { get; init; } = new Dictionary<string, string>();

    /// <summary>On the button that leaves it.</summary>
    [NotEmpty]
    public required IReadOnlyDictionary<string, string> Skip { get; init; }

    /// <summary>On the button that opens the page.</summary>
    [NotEmpty]
    public required IReadOnlyDictionary<string, string> Go { get; init; }

    [NotEmpty]
    public required string Address { get; init; }

    /// <summary>So long it can't be skipped.</summary>
    [Between(0, 30)]
    public int Seconds { get; init; }
}
