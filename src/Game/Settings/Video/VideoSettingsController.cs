using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Settings.Video;

/// <summary>The tab for how finely the world is drawn.</summary>
public sealed class VideoSettingsController : TabController<VideoSettingsController>
{
    public static VideoSettingsController Add(SceneObject parent) => parent.AddScreen(new VideoSettingsController());

    protected override void OnShow()
    {
    }

    protected override void OnHide()
    {
    }
}
