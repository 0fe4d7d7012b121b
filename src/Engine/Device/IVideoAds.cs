namespace Quorvane.Engine;

/// <summary>Shows players videos for which they get something.</summary>
public interface IVideoAds
{
    /// <summary>A video can be shown at once.</summary>
    bool IsReady { get; }

    /// <summary>Comes before everything else, and again with each scene: then only the newest listener is told.</summary>
    /// <param name="publisherKey">Names the game to who pays for the videos.</param>
    /// <param name="onStatus">Told on the main thread what becomes of a video: a status in the service's own words, and a tag.</param>
    void Start(string publisherKey, Action<string, string> onStatus);

    /// <summary>Loads the next video.</summary>
    void Fetch();

    /// <summary>Shows the video that is ready, over the game, which is suspended until it ends.</summary>
    void Show();
}
