using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Inventory;

/// <summary>One thing over the whole screen, to be turned and looked at.</summary>
public sealed class InspectController : TabController<InspectController>
{
    /// <summary>What is looked at.</summary>
    public InventoryItemDefinition? Thing { get; private set; }

    public static InspectController Add(SceneObject parent) => parent.AddScreen(new InspectController());

    public void Show(InventoryItemDefinition thing)
    {
        Thing = thing;
        Open();
    }

    protected override void OnShow()
    {
    }

    protected override void OnHide() => Thing = null;
}
