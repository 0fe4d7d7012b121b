namespace Quorvane.Zandrove.Inventory;

/// <summary>Content of <c>assets/data/video-ads.json</c>: who this game is to the service that shows videos, and how that says what became of one.</summary>
[DataIn(VideoAdsSettings.Path)]
public sealed record VideoAdsSettings
{
    const string Path = "data/video-ads.json";

    [NotEmpty]
    public required string PublisherKey { get; init; }

    [NotEmpty]
    public required string Shown { get; init; }

    [NotEmpty]
    public required string Failed { get; init; }

    [NotEmpty]
    public required string Ready { get; init; }

    [NotEmpty]
    public required string Watched { get; init; }

    [NotEmpty]
    public required string Skipped { get; init; }

    public static VideoAdsSettings Load() => DataFile.Read<VideoAdsSettings>(Path);
}
