using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Settings.Controls;

/// <summary>The tab for keys, mouse and touch.</summary>
public sealed class ControlsSettingsController : TabController<ControlsSettingsController>
{
    public static ControlsSettingsController Add(SceneObject parent) => parent.AddScreen(new ControlsSettingsController());

    protected override void OnShow()
    {
    }

    protected override void OnHide()
    {
    }
}
