using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Settings.Audio;

/// <summary>The tab for volume and voices.</summary>
public sealed class AudioSettingsController : TabController<AudioSettingsController>
{
    public static AudioSettingsController Add(SceneObject parent) => parent.AddScreen(new AudioSettingsController());

    protected override void OnShow()
    {
    }

    protected override void OnHide()
    {
    }
}
