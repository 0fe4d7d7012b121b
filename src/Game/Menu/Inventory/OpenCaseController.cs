using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Inventory;

/// <summary>A case over the whole screen: what may be in it, and what comes out.</summary>
public sealed class OpenCaseController : TabController<OpenCaseController>
{
    /// <summary>A case is being opened: nothing may come between the player and what they get.</summary>
    public bool IsRolling { get; private set; }

    public static OpenCaseController Add(SceneObject parent) => parent.AddScreen(new OpenCaseController());

    protected override void OnShow()
    {
    }

    protected override void OnHide() => IsRolling = false;
}
