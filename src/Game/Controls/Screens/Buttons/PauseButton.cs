using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>Opens the menu, unless Escape closes something that lies above.</summary>
public sealed class PauseButton : HudButton, IBackHandler
{
    public static PauseButton Add(SceneObject parent) => AddPlace(parent, "Pause", Icons.Pause, 0).Add(new PauseButton());

    /// <summary>Another finger is steering: this one has slipped.</summary>
    protected override bool TakesFinger => World.Input.Touches.Length <= 1;

    void IBackHandler.OnBack()
    {
        Press();
        Release();
    }
}
