/*
 * Drives VideoAdsManager with a scripted device service and without one, in a fresh game world for
 * each test. Statuses enter through the service or straight through the manager, and the listener
 * writes each callback into a list that the asserts compare.
 */
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Inventory;
using Xunit;

namespace Quorvane.Zandrove.Tests.Items;

public sealed class VideoAdsManagerTests : IDisposable
{
    readonly TestWorld game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void Each_listener_hears_once_what_became_of_a_video()
    {
        var service = new PlayedVideoAds();
        // Has to be set before the manager is first asked for: by the time Instance returns, it
        // has started the service and fetched.
        game.World.Device.VideoAds = service;
        VideoAdsManager videos = VideoAdsManager.Instance;
        Assert.Equal(["start for zandrove", "fetch"], service.Requests);
        Assert.False(videos.IsAdAvailable);
        service.IsReady = true;
        Assert.True(videos.IsAdAvailable);

        var heard = new List<string>();
        var listener = new Listener(heard);
        videos.AddListener(listener);
        // Adding the same listener again must not make it hear double.
        videos.AddListener(listener);
        // "Watched" with a capital and the empty status reach nobody, so the words are matched by
        // case.
        foreach (string status in (string[])["shown", "failed", "ready", "watched", "skipped", "Watched", ""])
            service.Say(status);
        Assert.Equal(["shown", "failed", "ready", "watched", "skipped"], heard);
    }

    [Fact]
    public void A_computer_has_no_videos()
    {
        VideoAdsManager videos = VideoAdsManager.Instance;
        videos.FetchAd();
        videos.ShowAd();
        var heard = new List<string>();
        videos.AddListener(new Listener(heard));
        // Without a service, even a status handed in directly reaches no listener.
        videos.OnAdStatus("watched", "coins");
        Assert.False(videos.IsAdAvailable);
        Assert.Empty(heard);
    }

    sealed class Listener(List<string> heard) : IVideoAdsListener
    {
        public void OnVideoReady() => heard.Add("ready");

        public void OnVideoShown() => heard.Add("shown");

        public void OnVideoFailed() => heard.Add("failed");

        public void OnVideoWatched() => heard.Add("watched");

        public void OnVideoSkipped() => heard.Add("skipped");
    }
}
