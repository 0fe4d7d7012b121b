using Quorvane.Engine;

namespace Quorvane.Zandrove.Inventory;

/// <summary>
/// Videos that players watch for a reward. Where the machine has no service for them, as on every computer, there is never one. It gives nothing
/// itself: a listener that hears of a watched video asks for the reward.
/// </summary>
public sealed class VideoAdsManager : LazySingleton<VideoAdsManager>
{
    static readonly Logger Log = Logger.Create(typeof(VideoAdsManager));

    readonly HashSet<IVideoAdsListener> listeners = [];
    VideoAdsSettings? settings;

    public bool IsAdAvailable => Service is { IsReady: true };

    IVideoAds? Service => World.Device.VideoAds;

    public override void OnCreated()
    {
        if (Service is not { } service)
            return;
        settings = VideoAdsSettings.Load();
        service.Start(settings.PublisherKey, OnAdStatus);
        FetchAd();
        Log.Info("The service for videos has started.");
    }

    public void FetchAd() => Service?.Fetch();

    public void ShowAd() => Service?.Show();

    /// <summary>Once, however often it is added. Listeners and this go with their scene.</summary>
    public void AddListener(IVideoAdsListener listener) => listeners.Add(listener);

    /// <summary>Other words than those of the settings are only logged.</summary>
    public void OnAdStatus(string status, string tag)
    {
        Log.Info($"A video: {status}");
        if (settings == null)
            return;
        if (status == settings.Shown)
            Tell(static listener => listener.OnVideoShown());
        else if (status == settings.Failed)
            Tell(static listener => listener.OnVideoFailed());
        else if (status == settings.Ready)
            Tell(static listener => listener.OnVideoReady());
        else if (status == settings.Watched)
            Tell(static listener => listener.OnVideoWatched());
        else if (status == settings.Skipped)
            Tell(static listener => listener.OnVideoSkipped());
    }

    void Tell(Action<IVideoAdsListener> notify)
    {
        foreach (IVideoAdsListener listener in listeners)
            notify(listener);
    }
}
