namespace Quorvane.Engine;

/// <summary>What one world lets its player hear.</summary>
public sealed class Audio
{
    /// <summary>Loudness of everything, from 0 to 1.</summary>
    public float MasterVolume
    {
        get;
        set => field = Math.Clamp(value, 0, 1);
    } = 1;

    /// <summary>Plays a plain clip once, without a position, over whatever plays already.</summary>
    public void PlayOnce(string clip)
    {
    }
}
