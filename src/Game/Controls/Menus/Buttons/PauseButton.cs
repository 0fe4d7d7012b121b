using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>Opens the menu, unless Escape closes something that lies above.</summary>
public sealed class PauseButton : HudButton, IBackHandler
{
    public static PauseButton Add(SceneObject parent) => AddPlace(parent, "Pause", Icons.Pause, 0).Add(new PauseButton());

    void IBackHandler.OnBack()
    {
        Press();
        Release();
    }
}
