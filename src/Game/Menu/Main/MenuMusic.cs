using Quorvane.Engine;
using Quorvane.Zandrove.Settings.Audio;

namespace Quorvane.Zandrove.Menu;

/// <summary>The tune of the menu, as loud as the player wants it. It fades away over the loading picture of a match.</summary>
public sealed class MenuMusic : Component
{
    SoundInstance music = null!;

    public override void OnCreated()
    {
        music = World.Audio.Create("music/menu");
        Update(0);
        music.Start();
    }

    public override void Update(float seconds) => music.Volume = AudioSettingsStore.Instance.Current.MusicVolume;

    public override void OnDestroyed() => music.Release();
}
