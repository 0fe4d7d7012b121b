namespace Quorvane.Zandrove;

/// <summary>Plays the sounds of the interface: without a place, and over each other when they come quickly.</summary>
public sealed class AudioManager : LazySingleton<AudioManager>
{
    ViewAudioClips Clips => field ??= ResourceUtil.LoadSingle<ViewAudioClips>();

    public void Play(string clip) => World.Audio.PlayOnce(clip);

    public void PlayClick() => Play(Clips.ClickClip);

    public void PlayReward() => Play(Clips.RewardClip);
}
