using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>Plays the sounds of the interface: without a place, and over each other when they come quickly.</summary>
public sealed class AudioManager : LazySingleton<AudioManager>
{
    /// <summary>Seconds between two sounds of the pointer, or a row of buttons would rattle.</summary>
    const double HoverPause = 0.08;

    double lastHover = double.NegativeInfinity;

    /// <summary>A clip has begun, also where no device lets it be heard.</summary>
    public event Action<string>? Played;

    ViewAudioClips Clips => field ??= ResourceUtil.LoadSingle<ViewAudioClips>();

    public void Play(string clip)
    {
        World.Audio.PlayOnce(clip);
        Played?.Invoke(clip);
    }

    public void PlayClick() => Play(Clips.ClickClip);

    public void PlayBack() => Play(Clips.BackClip);

    public void PlayOpen() => Play(Clips.OpenClip);

    public void PlayClose() => Play(Clips.CloseClip);

    public void PlayError() => Play(Clips.ErrorClip);

    public void PlayBuy() => Play(Clips.BuyClip);

    public void PlayReward() => Play(Clips.RewardClip);

    public void PlayMessage() => Play(Clips.MessageClip);

    public void PlayInvite() => Play(Clips.InviteClip);

    /// <summary>The pointer reached something. That is heard only when the player has moved the pointer there: what scrolls or opens below it is silent.</summary>
    public void PlayHover(PointerData pointer)
    {
        ArgumentNullException.ThrowIfNull(pointer);
        double now = World.Clock.RealSeconds;
        if (pointer.Finger != Touch.Mouse || pointer.Motion == default || pointer.IsDragging || now - lastHover < HoverPause)
            return;
        lastHover = now;
        Play(Clips.HoverClip);
    }
}
