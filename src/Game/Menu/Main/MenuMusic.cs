using Quorvane.Engine;
using Quorvane.Zandrove.Settings.Audio;

namespace Quorvane.Zandrove.Menu;

/// <summary>
/// The tune of the menu, as loud as the player wants it. It fades away over the loading picture of a match, and while the player looks at another
/// program: there they may wait for a message or a friend, which are still heard.
/// </summary>
public sealed class MenuMusic : Component
{
    const float SecondsToFade = 0.8f;

    SoundInstance music = null!;

    /// <summary>From 0 to 1.</summary>
    float attention = 1;

    public override void OnCreated()
    {
        music = World.Audio.Create("music/menu");
        Update(0);
        music.Start();
    }

    public override void Update(float seconds)
    {
        attention = Math.Clamp(attention + (seconds / SecondsToFade * (World.Input.HasFocus ? 1 : -1)), 0, 1);
        music.Volume = AudioSettingsStore.Instance.Current.MusicVolume * attention;
    }

    public override void OnDestroyed() => music.Release();
}
