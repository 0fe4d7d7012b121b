using Quorvane.Engine;

namespace Quorvane.Zandrove.Tests.Items;

/// <summary>A phone's service for videos, whose words the test says.</summary>
sealed class PlayedVideoAds : IVideoAds
{
    /// <summary>What the game has asked for, in order.</summary>
    public List<string> Requests { get; } = [];

    public bool IsReady { get; set; }

    public Action<string> Say { get; private set; } = static _ => { };

    public void Start(string publisherKey, Action<string, string> onStatus)
    {
        Requests.Add($"start for {publisherKey}");
        Say = status => onStatus(status, "coins");
    }

    public void Fetch() => Requests.Add("fetch");

    public void Show() => Requests.Add("show");
}
