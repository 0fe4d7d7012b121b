namespace Quorvane.Zandrove.Inventory;

/// <summary>Told what becomes of the videos that bring a reward. A listener has only what it acts upon.</summary>
public interface IVideoAdsListener
{
    void OnVideoReady()
    {
    }

    void OnVideoShown()
    {
    }

    /// <summary>There was none, or it broke off.</summary>
    void OnVideoFailed()
    {
    }

    /// <summary>To its end, so the player has earned the reward.</summary>
    void OnVideoWatched()
    {
    }

    void OnVideoSkipped()
    {
    }
}
